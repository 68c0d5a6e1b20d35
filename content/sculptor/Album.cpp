// Photos, films and icons of the people whom the local server plays.
#include "content/sculptor/Model.h"
#include "content/sculptor/Scenes.h"
#include "content/sculptor/World.h"
#include "engine/core/ComponentType.h"
#include "engine/graphics/CameraEffect.h"
#include "engine/graphics/ModelRenderer.h"
#include "engine/video/MovieWriter.h"
#include "src/core/util/UtilPicture.h"
#include "src/photo/PhotoFillter.h"

#include <cmath>
#include <fstream>
#include <sstream>

namespace json = boost::json;

namespace sculptor {

// One of the app's photo effects, on what a camera sees.
class Development : public engine::CameraEffect {
 public:
  void Draw(const engine::View& view, const engine::RenderTarget& world) override {
    Fill(view, *_material, world);
  }
  // Draw uses it without a test, so it must be set before the next picture is taken. Optics does
  // so right after switching the effect on.
  std::shared_ptr<engine::Material> _material;

  ENGINE_DESCRIBE(Development, CameraEffect)
};
ENGINE_COMPONENT(Development)

namespace {

// The same proportions as the films have, 4 to 5, so a post's photo and film frame the scene
// alike.
constexpr int WIDTH = 640, HEIGHT = 800;

float Number(const json::value& value) {
  return value.to_number<float>();
}

// Throws when the document is no object. A file that can't be opened reaches ParseJson as an empty
// text.
json::object ReadFile(const std::filesystem::path& file) {
  std::ostringstream text;
  text << std::ifstream(file).rdbuf();
  return engine::ParseJson(text.str()).as_object();
}

// Figures are [name, pose, x, z, angle, height]; the camera is [side in degrees, height, distance, lens].
Scene ReadScene(const json::object& post) {
  Scene scene;
  scene.background = post.at("place").as_string();
  for (const json::value& entry : post.at("figures").as_array()) {
    const json::array& figure = entry.as_array();
    // The height comes last in the list because it may be left out, but goes second into the
    // position: ["a", 3, 1, 2, 90] stands at (1, 0, 2), and with 0.5 added at the end at (1, 0.5,
    // 2).
    scene.actors.push_back({std::string(figure[0].as_string()),
                            figure[1].to_number<int>(),
                            {Number(figure[2]), figure.size() > 5 ? Number(figure[5]) : 0, Number(figure[3])},
                            Number(figure[4])});
  }
  const json::array &at = post.at("at").as_array(), &camera = post.at("camera").as_array();
  scene.at = {Number(at[0]), Number(at[1]), Number(at[2])};
  const float side = glm::radians(Number(camera[0])), distance = Number(camera[2]);
  // The distance is measured along the ground, and the eye's height is taken as it stands, not
  // from the point looked at. With `at` (0, 1, 0) and camera [90, 1.5, 4, 30] the eye is at (4,
  // 1.5, 0); a side of 0 would put it at (0, 1.5, 4).
  scene.eye = {scene.at.x + distance * std::sin(side), Number(camera[1]),
               scene.at.z + distance * std::cos(side)};
  scene.field_of_view = Number(camera[3]);
  return scene;
}

// The app's effect of that number, as its table has it.
std::shared_ptr<engine::Material> Effect(const Easel& easel, const json::value& id) {
  // Taken from the world's own table, so a post can use only effects that the world has. An
  // unknown number throws and ends the album.
  const json::object table = ReadFile(easel.World() / "tables/m_photo_effect.json");
  for (const json::value& row : table.at("record_data").as_array())
    if (row.at("photo_effect_id") == id)
      return tovrik::PhotoFilter_Table(std::string(row.at("shader_name").as_string()),
                                        std::string(row.at("shader_param_color").as_string()))
          .GetMaterial();
  throw std::runtime_error("there is no effect " + json::serialize(id));
}

// Lens and effect of a post stand beside the eye while they are used.
class Optics {
 public:
  // The components stay on the eye from post to post and are only switched on and off. That is why
  // they are looked for before being added, and enabled each time: an earlier post may have left
  // them disabled.
  Optics(Easel& easel, const json::object& post, const Scene& scene) {
    engine::SceneObject& eye = easel.GetStudio().Eye().Owner();
    if (const json::value* aperture = post.if_contains("blur")) {
      _lens = eye.GetOrAdd<engine::DepthOfField>();
      _lens->SetEnabled(true);
      // What the camera looks at is in focus, whatever its distance from the eye.
      _lens->_focus_distance = glm::length(scene.eye - scene.at);
      _lens->_focal_length = 62;
      _lens->_aperture = Number(*aperture);
    }
    if (const json::value* effect = post.if_contains("effect")) {
      _development = eye.GetOrAdd<Development>();
      _development->SetEnabled(true);
      _development->_material = Effect(easel, *effect);
    }
  }
  // Without this, the next post would be taken with this one's blur or effect even if it asks for
  // none.
  ~Optics() {
    if (_lens) _lens->SetEnabled(false);
    if (_development) _development->SetEnabled(false);
  }
  // A copy would switch the lens and the effect off at its own end, while the first is still in
  // use.
  Optics(const Optics&) = delete;
  Optics& operator=(const Optics&) = delete;

 private:
  engine::Ref<engine::DepthOfField> _lens;
  engine::Ref<Development> _development;
};

// Stamps are [number, x, y, size], in parts of the photo's width and height.
std::shared_ptr<Texture> WithStamps(const Easel& easel, const Texture& photo, const json::object& post) {
  Canvas canvas(photo.Width(), photo.Height(), Hex(0));
  canvas.Lay(photo, 0, 0);
  if (const json::value* stamps = post.if_contains("stamps"))
    for (const json::value& stamp : stamps->as_array()) {
      // Fills the number up to six digits: 42 becomes 1000042, and without its first digit
      // "000042". This holds for numbers below a million.
      const std::string name = std::to_string(1'000'000 + stamp.at(0).to_number<int>()).substr(1);
      const auto picture =
          Texture::FromFile((easel.World() / "bundles/stamp" / name / (name + ".png")).string());
      if (!picture) throw std::runtime_error("there is no stamp " + name);
      // The size is a part of the width in both directions, so stamps stay square, and x and y
      // name the stamp's middle. On a photo of 640 by 800, [42, 0.5, 0.25, 0.25] is 160 pixels
      // wide and has its corner at (240, 120). Later stamps cover earlier ones.
      const int size = static_cast<int>(Number(stamp.at(3)) * static_cast<float>(photo.Width()));
      canvas.Lay(*picture->Scaled(size, size),
                 static_cast<int>(Number(stamp.at(1)) * static_cast<float>(photo.Width())) - size / 2,
                 static_cast<int>(Number(stamp.at(2)) * static_cast<float>(photo.Height())) - size / 2);
    }
  return canvas.Picture();
}

// The camera goes round what stands there, slowly at first and at the end.
void Film(StagedScene& scene, const json::array& film, const std::filesystem::path& file) {
  constexpr int FILM_WIDTH = 480, FILM_HEIGHT = 600, RATE = 20;
  engine::MovieWriter writer(file.string(), {FILM_WIDTH, FILM_HEIGHT, RATE, 0.45f});
  // The list holds the seconds and the degrees to turn: [6, 90] makes 120 pictures.
  const int count = film[0].to_number<int>() * RATE;
  for (int i = 0; i < count; ++i) {
    // Divided by one less than the count, so that the last picture gets exactly 1 and the turn is
    // completed.
    const float part = static_cast<float>(i) / static_cast<float>(count - 1);
    // The curve is flat at both ends and steepest in the middle. Of 90 degrees, a quarter of the
    // time brings about 14, half of it 45.
    const float degrees = Number(film[1]) * part * part * (3 - 2 * part);
    writer.AddPicture(static_cast<double>(i) / RATE, scene.Photo(FILM_WIDTH, FILM_HEIGHT, degrees)->Pixels());
  }
  writer.Finish();
}

// The optics are made before the stage and so go after it, which keeps them in force for the photo
// and the whole film.
void TakePost(Easel& easel, const json::object& post, const std::filesystem::path& folder) {
  const Scene scene = ReadScene(post);
  const Optics optics(easel, post, scene);
  StagedScene stage(easel, scene);
  const std::string name(post.at("name").as_string());
  const json::value* film = post.if_contains("film");
  // A film's still is taken at half its turn, the view from the middle of the film. It serves for
  // the small picture only, and the stamps are on it but not in the film.
  auto photo = WithStamps(easel, *stage.Photo(WIDTH, HEIGHT, film ? Number(film->at(1)) / 2 : 0), post);
  if (film)
    Film(stage, film->as_array(), folder / (name + ".mp4"));
  else
    SaveFile(folder / (name + ".jpg"), photo->EncodeJpeg());
  // Works on the photo itself, so the full-sized file has to be saved before this.
  tovrik::Util::ProcessImageForThumbnail(photo, 256, 256);
  SaveFile(folder / (name + "_small.jpg"), photo->EncodeJpeg());
}

// The head, or all of what has none.
void TakeIcon(Easel& easel, const json::object& icon, const std::filesystem::path& file) {
  constexpr int SIZE = 160;
  Studio& studio = easel.GetStudio();
  const std::string name(icon.at("figure").as_string());
  engine::SceneObject& figure = easel.Put(name);
  const auto pose = PackageFolder(easel.World(), name) / "pose" /
                    ("Pose" + std::to_string(icon.at("pose").to_number<int>()) + ".json");
  // A figure without a file for that pose is taken as it was put up.
  if (std::filesystem::exists(pose)) studio.Pose(figure, pose);
  studio.UseLamps();
  // The colour is written like "#ff8000": the first sign is dropped and the rest read as a
  // hexadecimal number.
  studio.SetGround(
      Hex(static_cast<unsigned>(std::stoul(icon.at("color").as_string().subview(1), nullptr, 16))));
  studio.Frame(SIZE, SIZE);
  const auto head = figure.Find("Main/Head_Mesh");
  // Measured after the pose, which may have moved the head.
  const engine::Bounds box = head ? head->Get<engine::WorldRenderer>()->VisibleBounds() : SeenOf(figure);
  // The distance grows with the height of what is shown, so small and large heads fill the icon
  // alike. The lower limit of 0.12 keeps the eye at least 0.624 away from very flat things.
  const float side = glm::radians(Number(icon.at("angle"))), distance = 5.2f * std::max(box.extents.y, 0.12f);
  const Vec3 way(std::sin(side), 0.1f, std::cos(side));
  SaveFile(file, studio.Photo(box.center + way * distance, box.center, 30)->EncodeJpeg(85));
  // The studio is shared by all the icons, so a figure left standing would be in the next picture
  // too.
  figure.Destroy();
  studio.Step();
}

}  // namespace

void TakeAlbum(Easel& easel, const std::filesystem::path& people, const std::filesystem::path& folder) {
  const json::object document = ReadFile(people);
  const std::filesystem::path album = folder / "album";
  std::filesystem::create_directories(album);
  for (const json::value& post : document.at("posts").as_array()) TakePost(easel, post.as_object(), album);
  int number = 0;
  for (const json::value& person : document.at("people").as_array()) {
    // Counted for people without an icon as well, so the number in a file's name is the person's
    // place in the list: the third person's icon is icon_3.jpg even if the second has none.
    ++number;
    if (const json::value* icon = person.as_object().if_contains("icon"))
      TakeIcon(easel, icon->as_object(), album / ("icon_" + std::to_string(number) + ".jpg"));
  }
}

}  // namespace sculptor
