/*
 * Turns JSON designs into exhibition rooms, keeping two records in step: a document to be saved
 * and the objects that stand in the studio for photographs. FurnishRooms makes one StagedRoom per
 * design, lets a Decorator fill both records, saves the document and may take pictures. Order
 * matters, because StagedRoom measures where a thing comes to rest against the objects put there
 * before it. The studio belongs to the Easel and is shared by the rooms, so one room has to be
 * gone before the next is built.
 */
#include "content/sculptor/Galleries.h"

#include "content/sculptor/World.h"
#include "engine/assets/Resources.h"
#include "engine/physics/Collider.h"
#include "src/gallery/DecalImageScaller.h"
#include "src/works/GalleryDataModel.h"

#include <fstream>
#include <sstream>

namespace json = boost::json;
using engine::SceneObject;

namespace sculptor {

// ---- The room ---------------------------------------------------------------------------------

StagedRoom::~StagedRoom() {
  // The room shares the easel's studio, so it has to clear out its own objects. The lamps return
  // because Photo may have switched to the room's own light, and the step comes last so that it
  // runs on the emptied studio.
  for (const auto& object : _objects) object->Destroy();
  _easel.GetStudio().UseLamps();
  _easel.GetStudio().Step();
}

SceneObject& StagedRoom::Put(const Placed& thing) {
  SceneObject& object = _easel.Put(thing.model);
  // A model that brings a LightList has it switched off before it is placed; one without it goes
  // in unchanged.
  if (const auto moods = object.Find("LightList")) moods->SetActive(false);
  object.SetPosition(thing.place);
  object.SetLocalEuler({0, thing.angle, 0});
  _objects.emplace_back(object);
  return object;
}

// Starts from the ground at 0 and keeps the highest box top that lies under the point and no
// higher than it. With a top at 0.606, a fall from 100 ends at 0.606, but one from 0.5 starts
// beneath that top and ends at 0.
float StagedRoom::HeightBelow(Vec3 place) const {
  float height = 0;
  for (const auto& object : _objects) {
    const auto solid = object->Find("Collider/BoundingMesh");
    // Only objects with both collider nodes count, though just the boxes under BoundingMesh are
    // measured. Others are passed over, as if nothing could stand on them.
    if (!solid || !object->Find("Collider/BoundingBox")) continue;
    for (const engine::BoxCollider* box : solid->GetAll<engine::BoxCollider>()) {
      const engine::Bounds bounds = box->WorldBounds();
      const bool is_above = place.x > bounds.Min().x && place.x < bounds.Max().x &&
                            place.z > bounds.Min().z && place.z < bounds.Max().z;
      // The x and z tests above are strict, so a point exactly on a box's edge falls past it,
      // while a top exactly at the starting height still carries.
      if (is_above && bounds.Max().y <= place.y) height = std::max(height, bounds.Max().y);
    }
  }
  return height;
}

std::shared_ptr<Texture> StagedRoom::Photo(Vec3 eye, Vec3 at, int width, int height, float field_of_view) {
  Studio& studio = _easel.GetStudio();
  // Stays in force after the photo; the destructor brings the lamps back.
  studio.UseOwnLight();
  studio.Frame(width, height);
  return studio.Photo(eye, at, field_of_view);
}

// ---- Rooms of people --------------------------------------------------------------------------

namespace {

using tovrik::GalleryDataModel;
using tovrik::GalleryItemModel;
using tovrik::ZRDiorama;
using tovrik::ZRObj;

// A file that cannot be opened gives an empty string here, not an exception.
std::string ReadFile(const std::filesystem::path& file) {
  std::ostringstream text;
  text << std::ifstream(file).rdbuf();
  return text.str();
}

// Lets a design leave out values at the end of a list. A value that is present but not a number
// throws.
float Number(const json::array& values, size_t index, float missing = 0) {
  return index < values.size() ? values[index].to_number<float>() : missing;
}

// Every method that adds something writes it to the document and puts it into the room with the
// same place and angle. The easel is held by reference and must outlive the decorator.
class Decorator {
 public:
  Decorator(Easel& easel, std::filesystem::path album) : _easel(easel), _album(std::move(album)) {
    // Read once for all rooms. The rows are copied, so the parsed table may go when the
    // constructor ends; of two rows with the same id, the later one stays.
    const json::value table = engine::ParseJson(ReadFile(easel.World() / "tables/m_gallery_obj.json"));
    for (const json::value& row : table.at("record_data").as_array())
      _rows[row.at("gallery_obj_id").to_number<int>()] = row.as_object();
  }

  // Puts it into the room, too.
  GalleryDataModel Furnish(const json::object& design, StagedRoom& room) {
    GalleryDataModel document;
    document.slot_id = 1;
    document.max_cost = 475;
    document.gallery_name = design.at("name").as_string();
    document.interior_save_data = std::make_shared<tovrik::InteriorSaveData>();
    document.interior_save_data->gallery_base_id = design.at("base").to_number<int>();
    // Parts, then things, then dioramas: each later one may stand on what is already there. Within
    // the list of things, too, a table has to come before what is set on it.
    for (const json::value& part : design.at("parts").as_array())
      AddPart(document, part.to_number<int>(), room);
    for (const json::value& thing : design.at("things").as_array())
      AddThing(document, thing.as_array(), room);
    for (const json::value& diorama : design.at("dioramas").as_array())
      AddDiorama(document, diorama.as_object(), room);
    return document;
  }

 private:
  void AddPart(GalleryDataModel& document, int id, StagedRoom& room) {
    const auto type =
        static_cast<tovrik::GalleryParam::GalleryObjType>(Row(id).at("gallery_obj_type").to_number<int>());
    document.interior_save_data->interior_obj_list.push_back({type, id});
    // SetObj1 goes to a fixed place high at the back, turned half round; the other types stay at
    // the origin.
    const bool is_window = type == tovrik::GalleryParam::GalleryObjType::SetObj1;
    room.Put(
        {Model("GalleryInterior/", id), is_window ? Vec3(0, 11.5f, 13.9f) : Vec3(0), is_window ? 180.0f : 0});
    document.cost += Row(id).at("cost").to_number<int>();
  }

  // [number, x, z, degrees from facing who looks in, height, photo]; without a height it stands on what is
  // there.
  void AddThing(GalleryDataModel& document, const json::array& thing, StagedRoom& room) {
    const int id = thing[0].to_number<int>();
    // The height is the fifth value. For standing things it is only where the fall begins, so a
    // low one can set a thing beneath a higher surface; left out, it is 100.
    Vec3 place(Number(thing, 1), Number(thing, 4, 100), Number(thing, 2));
    const bool is_on_wall = Row(id).at("info_param_str").as_string().starts_with("WALL");
    // Measured before the thing itself is put, or it would find its own boxes. The extra 0.001
    // keeps its underside from coinciding with the surface: over a top at 0.606 it stands at
    // 0.607.
    if (!is_on_wall) place.y = room.HeightBelow(place) + 0.001f;
    GalleryItemModel& entry = Add(document, place, Number(thing, 3));
    entry.item_type = tovrik::GalleryParam::ITEM_TYPE::OBJ;
    entry.gallery_obj_id = id;
    SceneObject& object = room.Put({Model("GalleryItem/", id), place, Number(thing, 3)});
    // The photo is the sixth value, so a thing with a photo must also state its height. The
    // document keeps only the file name, "cat.jpg" for "cat", which is looked up in the album.
    if (thing.size() > 5) {
      entry.picture_local_path = std::string(thing[5].as_string()) + ".jpg";
      Hang(object, _album / *entry.picture_local_path);
    }
    document.cost += Row(id).at("cost").to_number<int>();
  }

  void AddDiorama(GalleryDataModel& document, const json::object& design, StagedRoom& room) {
    const json::array& at = design.at("at").as_array();  // as of things
    // This list has no leading number, so its indices are one lower than those of a thing: x, z,
    // degrees, height.
    Vec3 place(Number(at, 0), Number(at, 3, 100), Number(at, 1));
    place.y = room.HeightBelow(place) + 0.001f;
    // Dioramas get a half turn that things do not: 30 in the design becomes 210, both in the
    // document and in the room.
    const float angle = 180 + Number(at, 2);
    const Quat turn = engine::FromEuler({0, angle, 0});
    const auto diorama = std::make_shared<ZRDiorama::MODEL>();
    // Counts the items before this one is added: after three things the first diorama of "Sea" is
    // "Sea 3", the next "Sea 4". Naming it after Add would shift the numbers.
    diorama->name = document.gallery_name + " " + std::to_string(document.gallery_item_list.size());
    if (const json::value* background = design.if_contains("place")) {
      const std::string name(background->as_string());
      diorama->_zr_bg_snapshot_model = std::make_shared<ZRObj::SNAPSHOT_MODEL>(
          ZRObj::SNAPSHOT_MODEL{.zr_package_name = name, .scale = Vec3(1), .rot = engine::NO_ROTATION});
      room.Put({name, place, angle});
    }
    for (const json::value& figure : design.at("figures").as_array())
      AddFigure(*diorama, figure.as_array(), room, place, angle, turn);
    GalleryItemModel& entry = Add(document, place, angle);
    entry.item_type = tovrik::GalleryParam::ITEM_TYPE::ZR_DIORAMA;
    entry.zr_diorama_model = diorama;
  }

  // [name, pose, x, z, degrees]
  void AddFigure(ZRDiorama::MODEL& diorama, const json::array& figure, StagedRoom& room, Vec3 place,
                 float angle, Quat turn) {
    const std::string name(figure[0].as_string());
    const Vec3 in_diorama(Number(figure, 2), 0, Number(figure, 3));
    // Saved relative to the diorama, whose own place and angle are stored in the entry.
    ZRObj::SNAPSHOT_MODEL placed{.zr_package_name = name,
                                 .pos = in_diorama,
                                 .scale = Vec3(1),
                                 .rot = engine::FromEuler({0, Number(figure, 4), 0})};
    // In the room the offset is turned with the diorama and the angles add up, as both are about
    // the upright axis. In a diorama at x 2 with angle 180, a figure at x 0.5 with 30 degrees
    // stands at x 1.5 with 210.
    SceneObject& object = room.Put({name, place + turn * in_diorama, angle + Number(figure, 4)});
    const auto pose = PackageFolder(_easel.World(), name) / "pose" /
                      ("Pose" + std::to_string(figure[1].to_number<int>()) + ".json");
    // A pose is optional. Where the file exists, document and object are both posed from it;
    // otherwise the figure stays as it was put.
    if (std::filesystem::exists(pose)) {
      placed.zr_pose_model = tovrik::ZRPose::MODEL::Create_fromJsonStr(ReadFile(pose));
      _easel.GetStudio().Pose(object, pose);
    }
    diorama._zr_obj_snapshot_model_list.push_back(std::move(placed));
  }

  // Gives out the document's next id. Finish with the returned entry before adding another, since
  // growing the list may move it.
  static GalleryItemModel& Add(GalleryDataModel& document, Vec3 place, float angle) {
    GalleryItemModel& entry = document.gallery_item_list.emplace_back();
    entry.unique_id = document.gallery_item_unique_id_seed++;
    entry.pos = place;
    entry.rot = engine::FromEuler({0, angle, 0});
    return entry;
  }

  // Throws if the object has no Decal_Image or the photo does not load, which ends the whole run
  // rather than leaving an empty frame.
  static void Hang(const SceneObject& frame, const std::filesystem::path& photo) {
    const auto image = frame.Find("Decal_Image");
    const std::shared_ptr<Texture> texture = Texture::FromFile(photo.string());
    if (!image || !texture) throw std::runtime_error("there is no frame for, or no photo " + photo.string());
    auto& decal = image->Add<tovrik::DecalImageScaller>();
    decal.Init();
    // A copy for each frame, so that its photo does not show up wherever the loaded material is
    // used. The material has to be set before its texture.
    decal.SetMaterial(
        engine::Resources::Load<engine::Material>("Common/Decal/CustomDecal03")->Copy("CustomDecal03"));
    decal.SetMaterialTex(texture);
  }

  // An id that is not in the table throws.
  const json::object& Row(int id) const { return _rows.at(id); }
  std::string Model(const char* folder, int id) const {
    return folder + std::string(Row(id).at("model_name").as_string());
  }

  Easel& _easel;
  const std::filesystem::path _album;
  std::map<int, json::object> _rows;
};

}  // namespace

void FurnishRooms(Easel& easel, const std::filesystem::path& people, const std::filesystem::path& folder,
                  const std::filesystem::path& pictures) {
  const std::filesystem::path album = folder / "album";
  Decorator decorator(easel, album);
  const json::value document = engine::ParseJson(ReadFile(people));
  int number = 0;
  for (const json::value& design : document.at("rooms").as_array()) {
    const std::string name = "room_" + std::to_string(++number);
    // Lives for one turn of the loop, so its objects are gone before the next design, also when
    // the turn ends early.
    StagedRoom room(easel);
    SaveFile(album / (name + ".json"),
             engine::ToJson(decorator.Furnish(design.as_object(), room), engine::JsonStyle::Compact));
    // Even without pictures the room had to be built, because the saved heights were measured in
    // it.
    if (pictures.empty()) continue;
    const Vec3 eye(0, 5, -10.8f);
    SaveFile(pictures / (name + ".jpg"), room.Photo(eye, {0.26f, 5, 4}, 720, 1280, 75)->EncodeJpeg());
    SaveFile(pictures / (name + "_wide.jpg"),
             room.Photo({-7, 8, -9}, {3, 5, 8}, 1280, 800, 60)->EncodeJpeg());
  }
}

}  // namespace sculptor
