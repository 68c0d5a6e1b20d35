/*
 * Puts furniture and dioramas into a loaded room and checks where they come to rest, whether they
 * may stand there, and what saving, undo and the strip of icons make of them. Results are read
 * from world bounds, the list of items and the objects in the scene. The floor's top lies at y = 0
 * and the wall that things hang on at z = 14. Undo, redo and loading may end in a later frame, so
 * the tests wait for them before they look. RandomEdits keeps snapshots beside the room's own undo
 * steps and compares both after each step.
 */
#include "engine/graphics/ModelRenderer.h"
#include "src/gallery/ArrangementObjIconList.h"
#include "src/gallery/GalleryItem_Obj.h"
#include "src/gallery/uncalled/DecalProjectorScaller.h"
#include "src/works/GalleryService.h"
#include "tests/app/InExhibitionRoom.h"

#include <random>

namespace tovrik {
namespace {

class ExhibitionRoom : public InExhibitionRoom {
 protected:
  // Ids as PlaceObj takes them. Only those that the tests name are listed; RandomEdits and
  // LooksFurnished also use the numbers between them, up to 112.
  enum Thing { PLINTH = 101, TABLE = 102, PLANT = 104, RUG = 105, EASEL = 107, CLOCK = 108, FRAME = 111 };
  static constexpr float SKIRTING = 0.15f;  // so far it stands out from the wall

  // In the room's folder for photos.
  static void WritePhoto(const std::string& name) {
    // The 1 must match the one in GetExhibitionImgPath(1, ""), which the tests hand to a frame as
    // the folder of its photo.
    const std::string path = GalleryService::GetExhibitionImgPath(1, name);
    platform::Storage::WriteFile(path, Texture(90, 160, Pixel{240, 150, 90, 255}).EncodePng());
  }
  // Counts direct children only, and skips a Ref that tests false, so what is already gone doesn't
  // count.
  int CountBelow(const std::string& path) const {
    int count = 0;
    for (const Ref<SceneObject> child : app.Object(path).Children()) count += child ? 1 : 0;
    return count;
  }
};

TEST_F(ExhibitionRoom, ThingsLandOnWhatIsBelowAndMayNotStandEverywhere) {
  GalleryItem& table = PlaceObj(TABLE, {0, 9, 0});
  EXPECT_TRUE(table.UpdatePos_FitArea("BoundingMesh", {0, -1, 0}));
  // UpdatePos_FitArea moves the item along the given direction until its box meets something, and
  // leaves a gap of 0.001 so that the two don't overlap.
  EXPECT_NEAR(table._bouding_box_col->WorldBounds().Min().y, 0.001f, 1e-4f);
  EXPECT_TRUE(table.UpdatePos_FitArea("BoundingMesh", {0, 0, 1}));
  // The table stands on the floor, so the skirting stops it before the wall does: 14 - 0.15 -
  // 0.001 = 13.849.
  EXPECT_NEAR(table._bouding_box_col->WorldBounds().Max().z, 14 - SKIRTING - 0.001f, 1e-4f);
  // Back to the middle, as the diorama below is dropped at x = 0, z = 0 and has to meet the table
  // there.
  table.Owner().SetLocalPosition(Vec3(0));

  GalleryItem& first =
      PlaceDiorama(Diorama("First", 1, "", {{"Mano_tan", "Pose1"}, {"Crate_box", "", {1, 0, 0}}}), {0, 9, 0});
  EXPECT_TRUE(first.UpdatePos_FitArea("BoundingMesh", {0, -1, 0}));
  const float top = table._bouding_box_col->WorldBounds().Max().y;
  EXPECT_NEAR(first._bouding_box_col->WorldBounds().Min().y, top + 0.001f, 1e-4f);
  // Nothing in the room goes by this name, so there is nothing to land on and the call says so.
  EXPECT_FALSE(first.UpdatePos_FitArea("Nothing", {0, -1, 0}));

  // Furniture may stand in each other, dioramas not.
  GalleryItem& plinth = PlaceObj(PLINTH, {1, 0, 0});
  // At x = 9 it is clear of the others, so the whole room passes before the overlap is made.
  GalleryItem& second = PlaceDiorama(Diorama("Second", 2, "", {{"Kit_sune", "Pose2"}}), {9, 0, 0});
  EXPECT_TRUE(room->IsBoundingCheckOKAll());
  second.Owner().SetPosition(first.Owner().Position());
  EXPECT_FALSE(second.IsBoundingCheckOK(*room));
  // The item that is handed over is judged and gets the result in _is_pos_check_ok; the diorama it
  // was pushed into keeps its own.
  room->UpdateUI_GalleryItemHitArea(second);
  EXPECT_FALSE(second._is_pos_check_ok);
  EXPECT_TRUE(first._is_pos_check_ok) << "only the one that is moved gives way";
  EXPECT_TRUE(plinth.IsBoundingCheckOK(*room));
  plinth.Owner().SetLocalPosition({16, 0, 0});  // partly in the wall
  // The table is handed over, yet the plinth must turn red as well: others that stand wrong are
  // marked too.
  room->UpdateUI_GalleryItemHitArea(table);
  const auto material = [](const GalleryItem& item) {
    // An item that isn't marked has no box, which counts as no material here.
    const Ref<SceneObject> box = item._bounds_check_col_obj;
    return box ? box->Get<MeshRenderer>()->SharedMaterials().front() : nullptr;
  };
  EXPECT_EQ(material(plinth), Resources::Load<Material>("Gallery/GalleryItemSelect_red"));
  EXPECT_EQ(material(table), Resources::Load<Material>("Gallery/GalleryItemSelect_blue"));
  // Without an item the marks are taken away. The tests also do this before a picture.
  room->UpdateUI_GalleryItemHitArea(nullptr);
  EXPECT_FALSE(material(table));

  room->GetInteriorObjData_Obj(GalleryParam::GalleryObjType::Floor)->Destroy();
  EXPECT_TRUE(table.IsBoundingCheckOK(*room)) << "it isn't lost with a floor that couldn't be loaded";
}

TEST_F(ExhibitionRoom, WhatIsStuckComesOntoWhatHoldsIt) {
  // The plinth stays at x = 0 for the whole test, so the table meets the bare floor at x = 9 and
  // the plinth at x = 0.
  const float top = PlaceObj(PLINTH, {0, 0, 0})._bouding_box_col->WorldBounds().Max().y;
  GalleryItem& table = PlaceObj(TABLE, {0, 9, 0});
  GalleryItem& clock = PlaceObj(CLOCK, {9, 9, 0});
  // Just below the floor, well below it, and far under it. Each must end on top, though the fit
  // looks downwards and the floor is above.
  for (const Vec3 place : {Vec3(9, -0.02f, 0), Vec3(9, -2, 0), Vec3(9, -6, 0)}) {
    table.Owner().SetPosition(place);
    EXPECT_TRUE(table.UpdatePos_FitArea("BoundingMesh", {0, -1, 0})) << place.y;
    EXPECT_NEAR(table._bouding_box_col->WorldBounds().Min().y, 0.001f, 1e-3f) << place.y;
  }
  // The last depth is the plinth's whole height: the table is then put at y = 0, level with the
  // plinth's foot, and must still come up onto it and not stay on the floor.
  for (const float sunk : {0.02f, 1.0f, top}) {
    table.Owner().SetPosition({0, top - sunk, 0});
    EXPECT_TRUE(table.UpdatePos_FitArea("BoundingMesh", {0, -1, 0})) << sunk;
    EXPECT_NEAR(table._bouding_box_col->WorldBounds().Min().y, top + 0.001f, 1e-3f) << sunk;
  }
  // The wall's face is at z = 14, so these begin just short of it, half a unit within and three
  // units beyond. At a height of 9 there is no skirting, hence no SKIRTING in the expected value.
  for (const Vec3 place : {Vec3(9, 9, 13.98f), Vec3(9, 9, 14.5f), Vec3(9, 9, 17)}) {
    clock.Owner().SetPosition(place);
    EXPECT_TRUE(clock.UpdatePos_FitArea("BoundingMesh", {0, 0, 1})) << place.z;
    EXPECT_NEAR(clock._bouding_box_col->WorldBounds().Max().z, 14 - 0.001f, 1e-3f) << place.z;
  }
}

TEST_F(ExhibitionRoom, NewThingsComeBesideOthersOrOntoWhatCarriesThem) {
  // Every item asks for the same point, so each later one has to give way to those already there.
  const auto add = [&](GalleryItem& item) -> Bounds {
    item.SetupGalleryItemPos(*room, *Camera::Main(), {0, 5, 4});
    EXPECT_TRUE(item.IsBoundingCheckOK(*room));
    return item._bouding_box_col->WorldBounds();
  };
  const auto is_apart = [](const Bounds& a, const Bounds& b) {
    // Boxes are apart if they are on at least one axis. The 0.02 forgives a slight overlap: with
    // extents of 1 each, centres 1.99 apart pass (2.01 > 2) and 1.97 apart don't (1.99 < 2).
    return glm::any(glm::greaterThan(glm::abs(a.center - b.center) + 0.02f, a.extents + b.extents));
  };
  std::vector<Bounds> boxes;
  // Plinths don't go onto one another: all six have to find room on the floor.
  for (int i = 0; i < 6; ++i) {
    boxes.push_back(add(PlaceObj(PLINTH, Vec3(0))));
    EXPECT_NEAR(boxes.back().Min().y, 0, 0.01f);
  }
  boxes.push_back(add(PlaceDiorama(Diorama("Fox", 1, "", {{"Kit_sune", "Pose1"}}), Vec3(0))));
  // All plinths are equally high, so the first one's top serves for whichever the diorama was put
  // on.
  EXPECT_NEAR(boxes.back().Min().y, boxes.front().Max().y, 0.01f);
  for (const int id : {FRAME, FRAME, CLOCK}) {
    boxes.push_back(add(PlaceObj(id, Vec3(0))));
    EXPECT_NEAR(boxes.back().Max().z, 14, 0.3f) << "on the wall, not on its window";
  }
  // Each pair once: ten boxes make 45 pairs.
  for (size_t i = 0; i < boxes.size(); ++i)
    for (size_t k = 0; k < i; ++k) EXPECT_TRUE(is_apart(boxes[i], boxes[k])) << i << " in " << k;
  room->UpdateUI_GalleryItemHitArea(nullptr);
  app.TakePicture("ExhibitionRoomNewThings");
}

// Walls differ in what stands out from them. A frame that is pushed at the wall must stop before
// such parts and not sink into them.
TEST_F(ExhibitionRoom, ThingsHangBeforeAllThatAWallCarries) {
  GalleryItem& frame = PlaceObj(FRAME, Vec3(0));
  // Gives the name of the first wall part that the box reaches into, or an empty string. It
  // compares with the box around each triangle, so a slanted triangle can count as touched a
  // little before its surface is.
  const auto touched_part = [&](const Bounds& box) -> std::string {
    for (const MeshRenderer* part : app.Object("gallery_base/Room/Wall").GetAllBelow<MeshRenderer>()) {
      const std::vector<uint32_t>& indices = part->_mesh->Indices();
      // Three indices make one triangle.
      for (size_t i = 0; i < indices.size(); i += 3) {
        const auto corner = [&](size_t k) {
          return part->Owner().ToWorld(part->_mesh->Vertices()[indices[i + k]].position);
        };
        // Begins as a box without size at the first corner and grows to take in the other two.
        Bounds triangle{corner(0), Vec3(0)};
        triangle.Grow(corner(1));
        triangle.Grow(corner(2));
        // The gap on each axis, negative where the two overlap. Centres 1 apart with extents 0.6
        // and 0.5 give -0.1. Only if all three are negative do the boxes meet; mere touching gives
        // 0 and doesn't count.
        const Vec3 between = glm::abs(triangle.center - box.center) - triangle.extents - box.extents;
        if (glm::all(glm::lessThan(between, Vec3(0)))) return part->Owner().Name();
      }
    }
    return "";
  };
  for (const int wall : {1, 2, 21, 22, 41, 42}) {
    room->ChangeInteriorObj(wall);
    // The old wall may still be there after the call, and the frame would be fitted to that one.
    WaitFor("the wall", [&] { return room->GetInteriorObjData_fromId(wall) != nullptr; });
    // Sixteen places on each wall, so that the frame meets bare wall as well as what is mounted on
    // it.
    for (const float x : {-11.0f, -6.0f, 0.0f, 7.5f})
      for (const float y : {3.0f, 5.5f, 9.0f, 12.5f}) {
        // Starts in front of the wall again, as the last fit left it hanging there.
        frame.Owner().SetPosition({x, y, 4});
        EXPECT_TRUE(frame.UpdatePos_FitArea("BoundingMesh", {0, 0, 1}));
        EXPECT_EQ(touched_part(frame._bouding_box_col->WorldBounds()), "") << wall << ": " << x << ", " << y;
      }
  }
}

// Recording a state that equals the present one must not cost the step forward.
TEST_F(ExhibitionRoom, WhatWasUndoneStaysUntilSomethingChanges) {
  room->AddUndoData();
  PlaceObj(PLINTH, {0, 0, 4});
  room->AddUndoData();
  bool is_undone = false;
  room->OnUndoAction([&] { is_undone = true; });
  WaitFor("the step back", [&] { return is_undone; });
  // The room is empty again, as in the first record. This adds nothing, so the record with the
  // plinth can still be redone and the index isn't at the bottom.
  room->AddUndoData();
  EXPECT_FALSE(room->IsUndoIndexBottom());
  PlaceObj(TABLE, {0, 0, 4});
  // The table is a real change: it becomes the newest record, and there is nothing left to redo.
  room->AddUndoData();
  EXPECT_TRUE(room->IsUndoIndexBottom());
}

TEST_F(ExhibitionRoom, ComesBackAsItWasSaved) {
  WritePhoto("photo.png");
  EXPECT_FALSE(room->IsValEqual());  // nothing is saved yet
  auto& frame = dynamic_cast<GalleryItem_Picture&>(PlaceObj(FRAME, {5, 8, 13.9f}));
  // Folder and file name go in separately, hence the empty name in the path.
  frame.SetApplyPictureWorks_PictureLocalPath(GalleryService::GetExhibitionImgPath(1, ""), "photo.png");
  PlaceDiorama(
      Diorama("Pair", 1, "Diorama_Roof_top_S", {{"Mano_tan", "Pose1"}, {"Kit_sune", "Pose2", {1, 0, 0}}}),
      {0, 1, 0}, 30);
  GalleryItem& plant = PlaceObj(PLANT, {-8, 0, 5});
  // Taken before the plant that gets lost, because the saved cost mustn't include that one.
  const int cost = room->GetCost();
  GalleryItem& lost = PlaceObj(PLANT, {-18, 0, 5});
  // Save goes by this flag, which is otherwise set when the hit areas are updated; here it is set
  // by hand. At x = -18 the plant reaches into the wall.
  lost._is_pos_check_ok = lost.IsBoundingCheckOK(*room);
  ASSERT_TRUE(room->Save());
  // The model in memory still holds all four, while the file read below has the three that stand
  // well.
  EXPECT_EQ(room->GetGalleryDataModel()->gallery_item_list.size(), 4u) << "work that is cut off isn't saved";

  const auto saved = GalleryDataModel::CreateLoad(GalleryService::GetGalleryDataPath(1));
  EXPECT_EQ(saved->gallery_item_list.size(), 3u);
  EXPECT_EQ(saved->cost, cost);
  EXPECT_EQ(saved->max_cost, 475);
  // With the rejected plant gone, the room and the file agree again.
  room->DeleteGalleryItem(lost);
  EXPECT_TRUE(room->IsValEqual());
  // A shift of 0.01 is already a change that is worth saving.
  plant.Owner().SetLocalPosition({-8, 0, 5.01f});
  EXPECT_FALSE(room->IsValEqual());

  // The room is made to differ in its items, wall, window and next id, so that loading has to put
  // each of them right.
  room->AllDeleteGalleryItem();
  room->ChangeInteriorObj(2);
  room->AddLoadInteriorObj(8);  // it gets a second window
  GalleryItem::SetupUniquIdSeed(50);
  Await(room->Load_GalleryData_IEnumerator(GalleryService::GetGalleryDataPath(1)));
  EXPECT_TRUE(room->IsValEqual());
  EXPECT_EQ(GalleryItem::GetUniquIdSeed(), saved->gallery_item_unique_id_seed);
  EXPECT_EQ(CountBelow("gallery_items_base"), 3);
  // One child each: loading has to take away what was there and not add to it.
  EXPECT_EQ(CountBelow("gallery_base/Room/Wall"), 1);
  EXPECT_EQ(CountBelow("gallery_base/Room/SetObj1"), 1);

  // Entries without a number get one, and those that can't be made are left out.
  for (GalleryItemModel& entry : saved->gallery_item_list) entry.unique_id = -1;
  // The first has no type and the second an id that no object has.
  saved->gallery_item_list.push_back({.item_type = GalleryItem::ITEM_TYPE::NONE});
  saved->gallery_item_list.push_back({.item_type = GalleryItem::ITEM_TYPE::OBJ, .gallery_obj_id = 999});
  saved->gallery_item_unique_id_seed = 70;
  Await(room->Load_GalleryData_IEnumerator_fromModel(saved));
  EXPECT_EQ(room->GetGalleryItemList().size(), 3u);
  // The three good entries take 70, 71 and 72 from the seed, so finding the first and the last
  // shows that the numbers ran on.
  EXPECT_TRUE(room->GetFindGalleryItem(70) && room->GetFindGalleryItem(72));

  platform::Storage::WriteFile(GalleryService::GetGalleryDataPath(1), "{ damaged");
  EXPECT_FALSE(room->IsValEqual());
  // Has to be announced before the load that reports it.
  app.ExpectError("gallery_data_1.json");
  Await(room->Load_GalleryData_IEnumerator(GalleryService::GetGalleryDataPath(1)));
  // A file that can't be read leaves the room as it was, with its three items.
  EXPECT_EQ(room->GetGalleryItemList().size(), 3u);
}

TEST(DecalProjectorScaller, KeepsThePhotosShapeWithinItsFirstScale) {
  // The engine has to exist before objects and shaders are made; this test has no fixture that
  // would do it.
  Engine engine;
  SceneObject& object = SceneObject::Create("Photo");
  object.SetLocalScale({4, 2, 1});
  auto& projector = object.Add<DecalProjector>();
  projector._material = std::make_shared<Material>(Shader::Find("Decal"));
  auto& scaller = object.Add<DecalProjectorScaller>();
  // Init remembers the present scale of 4 by 2 as the limit for all later photos.
  scaller.Init();
  // A square is bound by the height and becomes 2 by 2; 4:1 is bound by the width and becomes 4 by
  // 1; 2:1 fills it. The second is wider than the first result, so each is worked out from the
  // first scale and not from the last one.
  for (const auto& [width, height, scale] :
       {std::tuple(10, 10, Vec3(2, 2, 1)), {40, 10, Vec3(4, 1, 1)}, {20, 10, Vec3(4, 2, 1)}}) {
    projector._material->Set("_decal_tex", std::make_shared<Texture>(width, height, Pixel{}));
    // The depth goes to the projector's size and leaves the object's z scale at 1.
    scaller.SetSize({1, 1, 3});
    EXPECT_TRUE(Near(object.LocalScale(), scale)) << width;
  }
  EXPECT_EQ(projector._size.z, 3);
}

// The page, as the strip of icons knows it.
struct FurnishingPage final : IGallery {
  explicit FurnishingPage(Ref<GalleryData> shown) : room(shown) {}
  Ref<GalleryData> GetGalleryData() const override { return room; }
  bool IsViewMode() const override { return false; }
  Ref<GalleryItem> GetSelectItem() const override { return selected; }
  // The page holds the selection and the icons display it, so each change has to reach both. The
  // icons must be set before the first selection.
  void SetSelectItem(Ref<GalleryItem> item) override {
    selected = item;
    icons->SetActiveSelectIcon(item, true);
  }
  void CancelSelectItem() override {
    selected = nullptr;
    icons->CanselSelectIcon();
  }
  // Kept so that a test can compare it with what the room itself adds up.
  void UpdateCostDisplay(int total) override { cost = total; }

  Ref<GalleryData> room;
  Ref<ArrangementObjIconList> icons;
  Ref<GalleryItem> selected;
  int cost = 0;
};

TEST_F(ExhibitionRoom, IconsSelectAndTakeAway) {
  // The order of placing gives plinth, foxes and clock the indices 0, 1 and 2, and their icons
  // have the same ones.
  PlaceObj(PLINTH, {-6, 0, 4});
  const auto diorama = Diorama("Foxes", 1, "", {{"Kit_sune", "Pose1"}});
  diorama->img_file = "foxes.png";
  // The thumbnail has to lie there before Startup makes the icons.
  platform::Storage::WriteFile(GalleryService::GetDioramaThumbnailPathForGallery(1, "foxes.png"),
                               Texture(90, 160, Pixel{240, 150, 90, 255}).EncodePng());
  const Ref<GalleryItem> foxes = PlaceDiorama(diorama, {-6, 4.3f, 4});
  const Ref<GalleryItem> clock = PlaceObj(CLOCK, {6, 12, 13.9f});
  // The state with all three items, to which both undos below return.
  room->AddUndoData();

  FurnishingPage page(room);
  page.icons = app.Get<ArrangementObjIconList>("Icons");
  page.icons->Startup(page, room);
  const std::string icons = "Icons/Viewport/Content/Icon";
  app.Wait(0.5f);
  EXPECT_EQ(app.TextOf(icons + "[1]/Cost"), std::to_string(foxes->GetCost()));
  app.Tap(icons + "[1]");
  EXPECT_EQ(page.selected, foxes);
  app.Tap(icons + "[2]");
  EXPECT_EQ(page.selected, clock);
  EXPECT_FALSE(app.IsShown(icons + "[1]/Selected"));
  app.Wait(2);  // until nothing lies over it
  app.TakePicture("ExhibitionRoomIcons");
  // A second tap on the chosen icon lets go of it.
  app.Tap(icons + "[2]");
  EXPECT_FALSE(page.selected);

  // Its icon knows the diorama also when the room has made it anew.
  bool is_undone = false;
  // Deleted through the room and not by its icon, so the icon stays. The undo then makes a new
  // object, which the icon has to find in place of the old one.
  room->DeleteGalleryItem(foxes);
  room->OnUndoAction([&] { is_undone = true; });
  WaitFor("another diorama", [&] { return is_undone; });
  app.Tap(icons + "[1]");
  EXPECT_EQ(page.selected, room->GetGalleryItemList()[1]);
  // The button takes away the item, its icon and the selection, and tells the page the new cost.
  app.Tap(icons + "[1]/DelButton");
  EXPECT_FALSE(page.selected);
  EXPECT_EQ(room->GetGalleryItemList().size(), 2u);
  EXPECT_EQ(page.cost, room->GetCost());
  EXPECT_EQ(CountBelow("Icons/Viewport/Content"), 2);

  is_undone = false;
  room->OnUndoAction([&] { is_undone = true; });
  WaitFor("the diorama to come back", [&] { return is_undone; });
  // Here the icon went with the diorama, so the strip is built anew from the room's list.
  page.icons->RemoveAll();
  page.icons->Startup(page, room);
  EXPECT_TRUE(page.icons->GetIconData(2));
  EXPECT_EQ(room->GetGalleryItemList()[1]->_unique_id, page.icons->GetIconData(1)->unique_id);

  // What was red because of another one isn't any more once that is gone.
  const Ref<GalleryItem> first = room->GetGalleryItemList()[1];
  // A copy in the very same place: the two overlap, and its icon gets index 3.
  page.icons->AddIcon(PlaceDiorama(diorama, first->Owner().LocalPosition()), false);
  room->UpdateUI_GalleryItemHitArea(first);
  EXPECT_FALSE(first->_is_pos_check_ok);
  // Removing the icon removes its item and has the others checked again.
  page.icons->Remove(3);
  EXPECT_TRUE(first->_is_pos_check_ok);
}

// Edits it at random, and remembers how it looked.
class RandomEdits : public ExhibitionRoom {
 protected:
  // Log and undo history both begin with the room as it was loaded, so index 0 is the same state
  // in both.
  RandomEdits() {
    WritePhoto("a.png");
    WritePhoto("b.png");
    log.push_back(room->CreateGalleryDataModel(false));
    room->AddUndoData();
  }

  // From 0 to count - 1; count has to be at least 1.
  int Below(int count) { return std::uniform_int_distribution(0, count - 1)(random); }
  // x runs from -20 to 19.9, y from 0 to 4.9 and z from -15 to 14.9, which reaches into the walls:
  // undo has to keep badly placed items too. The braces fix the order of the three draws.
  Vec3 AnyPlace() { return {Below(400) * 0.1f - 20, Below(50) * 0.1f, Below(300) * 0.1f - 15}; }

  // One in sixteen is a diorama, the others are furniture with ids from 101 to 112.
  void Add() {
    const auto diorama =
        Below(16) == 0 ? Diorama("D" + std::to_string(Below(9)), 1, "", {{"Robo_pup", "Pose1"}}) : nullptr;
    if (diorama)
      PlaceDiorama(diorama, AnyPlace());
    else
      PlaceObj(PLINTH + Below(12), AnyPlace());
  }
  // A frame gets a photo half of the time; otherwise an item is moved or turned. The photo may be
  // the one it already has, which then is no change.
  void Change(GalleryItem& item) {
    auto* frame = dynamic_cast<GalleryItem_Picture*>(&item);
    if (frame && Below(2) == 0)
      frame->SetApplyPictureWorks_PictureLocalPath(GalleryService::GetExhibitionImgPath(1, ""),
                                                   Below(2) == 0 ? "a.png" : "b.png");
    else if (Below(2) == 0)
      item.Owner().SetLocalPosition(AnyPlace());
    else
      item.Owner().Rotate({0, 90, 0});
  }
  void SwapInterior() {
    const int kind = Below(4);
    bool is_done = false;
    // Ids come in pairs, 1 and 2 up to 7 and 8, one pair for each kind. The draw may hit the
    // present one.
    room->ChangeInteriorObj(1 + 2 * kind + Below(2), [&] { is_done = true; });
    WaitFor("the interior", [&] { return is_done; });
  }
  // Does one change and notes the result. With fewer than 4 items it adds; with 12 a draw of 0 or
  // 1 falls through to deleting, so the number stays at 12 or below.
  void Edit() {
    const auto& items = room->GetGalleryItemList();
    const int kind = Below(10);
    // Some are recorded before, and then by the undo that follows.
    is_recorded = Below(4) != 0;
    if (!is_recorded) room->AddUndoData();
    if (items.size() < 4 || (kind < 2 && items.size() < 12))
      Add();
    else if (kind < 4)
      room->DeleteGalleryItem(items[static_cast<size_t>(Below(static_cast<int>(items.size())))]);
    else if (kind == 4)
      SwapInterior();
    else
      Change(*items[static_cast<size_t>(Below(static_cast<int>(items.size())))]);

    // Taken after the change, whether or not the room has recorded it.
    const auto now = room->CreateGalleryDataModel(false);
    if (is_recorded) room->AddUndoData();
    // What changed nothing gets no entry, just as AddUndoData records none.
    if (log[shown]->IsValEqual(*now)) return;
    // A new change drops what could be redone: at shown = 3 of six entries, four are kept, the new
    // one becomes the fifth and shown is 4.
    log.resize(shown + 1);
    log.push_back(now);
    ++shown;
  }
  void StepBackOrForth() {
    // After an unrecorded change it has to be an undo, as that is what records it. Otherwise two
    // of three steps go back.
    const bool is_undo = !is_recorded || Below(3) != 0;
    is_recorded = true;
    bool is_done = false;
    if (is_undo)
      room->OnUndoAction([&] { is_done = true; });
    else
      room->OnRedoAction([&] { is_done = true; });
    // The callback is awaited at either end of the history too, where there is no step to take.
    WaitFor("the step", [&] { return is_done; });
    // At the ends shown stays put, as the room does.
    if (is_undo && shown > 0) --shown;
    if (!is_undo && shown + 1 < log.size()) ++shown;
  }

  // A fixed seed, so that a failing step number can be reached again.
  std::mt19937 random{7};
  std::vector<GalleryData::DocumentPtr> log;
  // log[shown] is what the room should look like now; shown is always below log.size().
  size_t shown = 0;
  bool is_recorded = true;
};

TEST_F(RandomEdits, AThousandStepsBackAndForthAlwaysShowWhatTheyShould) {
  app.Get<Camera>("Camera")._stage = app.Object("Page");  // nothing is drawn: that takes long here
  for (int i = 0; i < 1000; ++i) {
    if (!is_recorded || Below(2) == 0)
      StepBackOrForth();
    else
      Edit();
    ASSERT_TRUE(room->IsValEqual(log[shown].get())) << "step " << i;
    // Counts the objects as well as the entries, so that none is left behind in the scene by a
    // step.
    ASSERT_EQ(CountBelow("gallery_items_base"), room->GetGalleryItemList().size()) << "step " << i;
    for (const char* place : {"Wall", "Floor", "Roof", "SetObj1"})
      ASSERT_EQ(CountBelow(std::string("gallery_base/Room/") + place), 1) << "step " << i;
  }
}

// Checks nothing by itself: it is there for its two pictures.
TEST_F(ExhibitionRoom, LooksFurnished) {
  PlaceObj(105, {0, 0, 3});
  PlaceObj(101, {-9, 0, 8});
  PlaceObj(102, {0, 0, 4});
  PlaceObj(103, {9, 0, 8});
  PlaceObj(104, {13, 0, 9});
  PlaceObj(106, {-15, 0, 11});
  PlaceObj(107, {-15, 0, 0}, -120);
  PlaceObj(108, {-6, 14, 13.95f});
  PlaceObj(109, {8, 17, 13.95f});
  PlaceObj(112, {-17.9f, 10, 7}, -90);
  dynamic_cast<GalleryItem_Picture&>(PlaceObj(111, {12, 10, 13.95f}))
      .SetPictureWorks(Resources::Load<Sprite>("UI/Startup/cover")->texture);
  const auto put = [&](const ZRDiorama::ModelPtr& diorama, Vec3 place) {
    // Placed somewhat above the furniture and then let down onto it.
    PlaceDiorama(diorama, place).UpdatePos_FitArea("BoundingMesh", {0, -1, 0});
  };
  put(Diorama("Roof", 1, "Diorama_Roof_top_S",
              {{"Mano_tan", "Pose1", {-0.6f, 0, 0}}, {"Kit_sune", "Pose2", {0.7f, 0, 0.3f}}}),
      {0, 6, 4});
  put(Diorama("Alone", 2, "", {{"Gran_dol", "Pose3"}}), {-9, 6, 8});
  put(Diorama("Training", 3, "Diorama_Training_room_XS", {{"Robo_pup", "Pose1"}}), {9, 4.5f, 8});
  room->UpdateUI_GalleryItemHitArea(nullptr);
  app.Wait(2);  // until nothing lies over it
  app.TakePicture("ExhibitionRoom");
  app.Object("Camera").SetPosition({-6, 7, -3});
  app.Object("Camera").SetEuler({5, 40, 0});
  app.TakePicture("ExhibitionRoomRight");
}

}  // namespace
}  // namespace tovrik
