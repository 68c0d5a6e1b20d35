// The photos in the posts of the hashtag feed.
#include "content/sculptor/Scenes.h"
#include "content/sculptor/World.h"

namespace sculptor {

namespace {

// One picture to take: the Scene to set up and the size and file name under which TakeSnapshots
// stores the result.
struct Snapshot {
  // Becomes the file name without its ending, so it must be unique in the list: two entries with
  // one name would be written to the same path.
  const char* name;
  // The size of the saved picture in pixels. The rendering itself is twice as wide and high.
  int width, height;
  Scene scene;
};

// Each entry follows the field order of Snapshot: name, width, height, scene. The vector is filled
// while the program starts, before main, so the initialiser of a static object in another source
// file must not count on it being ready. A new picture needs nothing but an entry here, as
// TakeSnapshots walks the whole list.
const std::vector<Snapshot> SNAPSHOTS{
    {"mano_roof",
     600,
     750,
     {"Diorama_Roof_top_S", {{"Mano_tan", 1, {0, 0, 0.4f}, 10}}, {0.4f, 0.9f, 3.4f}, {0, 0.62f, 0.4f}, 26}},
    {"mano_smile",
     600,
     600,
     {"Diorama_Roof_dusk_S",
      {{"Mano_tan", 3, {0.1f, 0, 0.5f}, -12}},
      {-0.3f, 0.95f, 2.3f},
      {0.1f, 0.85f, 0.5f},
      24}},
    {"mano_lamp",
     600,
     750,
     {"Diorama_Roof_night_S",
      {{"Mano_tan", 5, {0.25f, 0, 0.4f}, -8}, {"Lamp_post", 0, {-0.55f, 0, 0.1f}, 0}},
      {0.2f, 0.8f, 4.4f},
      {-0.1f, 0.85f, 0.3f},
      26}},
    {"gran_sword",
     600,
     750,
     {"Diorama_Training_room_XS", {{"Gran_dol", 1, {0, 0, 0}, 15}}, {0.6f, 0.5f, 4.6f}, {0, 1.0f, 0}, 30}},
    {"gran_low",
     750,
     600,
     {"Diorama_Forest_dusk_S",
      {{"Gran_dol", 3, {0, 0, 0.2f}, -20}},
      {-0.9f, 0.35f, 3.8f},
      {0, 1.0f, 0.2f},
      32}},
    {"gran_pup",
     600,
     600,
     {"Diorama_Training_room_XS",
      {{"Gran_dol", 4, {-0.5f, 0, -0.2f}, 12}, {"Robo_pup", 1, {0.6f, 0, 0.5f}, -25}},
      {0.4f, 0.9f, 4.6f},
      {0.05f, 0.95f, 0},
      36}},
    {"kit_shrine",
     750,
     600,
     {"Diorama_Forest_night_S",
      {{"Kit_sune", 2, {0, 0, 0.2f}, 20},
       {"Paper_lantern", 0, {-0.8f, 0, 0}, 0},
       {"Paper_lantern", 0, {0.85f, 0, -0.1f}, 0}},
      {0.2f, 0.8f, 3.9f},
      {0, 0.6f, 0},
      26}},
    {"kit_close",
     600,
     600,
     {"Diorama_Forest_S", {{"Kit_sune", 4, {0, 0, 0.3f}, 30}}, {0.6f, 0.6f, 2.9f}, {0, 0.24f, 0.3f}, 22}},
    {"pup_bench",
     750,
     600,
     {"Diorama_Roof_top_S",
      {{"Park_bench", 0, {0, 0, -0.1f}, 0}, {"Robo_pup", 2, {0.25f, 0, 0.75f}, -30}},
      {0.6f, 0.8f, 3.6f},
      {0.1f, 0.35f, 0.2f},
      26}},
    {"pup_tree",
     600,
     750,
     {"Diorama_Stage_M",
      {{"Robo_pup", 0, {0.15f, 0, 0.6f}, 20}, {"Potted_tree", 0, {-0.6f, 0, 0.1f}, 0}},
      {0.4f, 0.6f, 3.3f},
      {-0.1f, 0.48f, 0.4f},
      28}},
    {"stage_three",
     750,
     600,
     {"Diorama_Stage_M",
      {{"Mano_tan", 2, {0, 0, 0.7f}, 0},
       {"Kit_sune", 5, {-1.1f, 0, 0.3f}, 25},
       {"Gran_dol", 5, {1.15f, 0, 0}, -14}},
      {0, 0.9f, 6.0f},
      {0, 0.85f, 0},
      22}},
    {"stage_two",
     600,
     750,
     {"Diorama_Stage_M",
      {{"Mano_tan", 4, {-0.4f, 0, 0.6f}, 18}, {"Robo_pup", 1, {0.55f, 0, 0.7f}, -20}},
      {0, 0.75f, 4.1f},
      {0.05f, 0.62f, 0.6f},
      27}},

    {"kit_roof",
     600,
     750,
     {"Diorama_Roof_dusk_S", {{"Kit_sune", 1, {0, 0, 0.4f}, 25}}, {0.3f, 0.6f, 3.6f}, {0, 0.55f, 0.4f}, 24}},
    {"gran_evening",
     600,
     600,
     {"Diorama_Roof_dusk_S", {{"Gran_dol", 2, {0, 0, 0.1f}, 20}}, {0.7f, 1.3f, 4.2f}, {0, 1.05f, 0.1f}, 28}},
    {"mano_forest",
     750,
     600,
     {"Diorama_Forest_S", {{"Mano_tan", 2, {0.3f, 0, 0.3f}, -15}}, {0.1f, 0.75f, 3.4f}, {0, 0.6f, 0.3f}, 28}},
    {"pup_close",
     600,
     600,
     {"Diorama_Training_room_XS",
      {{"Robo_pup", 1, {0, 0, 0.6f}, 15}},
      {0.3f, 0.5f, 2.2f},
      {0, 0.25f, 0.6f},
      24}},
};

}  // namespace

// Renders the entries one after the other with the same easel and writes each as a JPEG into the
// folder.
void TakeSnapshots(Easel& easel, const std::filesystem::path& folder) {
  for (const Snapshot& snapshot : SNAPSHOTS) {
    // Twice the size in both directions gives four rendered pixels for each saved one, which
    // softens jagged edges when the picture is shrunk. An entry of 600 by 750 is shot at 1200 by
    // 1500.
    const auto picture = Shoot(easel, snapshot.scene, snapshot.width * 2, snapshot.height * 2);
    // The name is turned into a std::string first, since two plain character pointers can't be
    // joined with a plus. Shrinking has to come before encoding, or the file would hold the double
    // size.
    SaveFile(folder / (std::string(snapshot.name) + ".jpg"),
             picture->Scaled(snapshot.width, snapshot.height)->EncodeJpeg());
  }
}

}  // namespace sculptor
