/*
 * Makes posts and rooms that are cheap to send and costly to show, has the app open them, and
 * tells whether it coped. The helpers build pictures that are tiny as files and huge once
 * unpacked, and rooms with thousands of things, which the scripted server then hands out. SeePosts
 * and VisitRooms note the highest memory use before they show them, and TellMemory turns its
 * growth into an empty string or a complaint.
 */
#include "tests/app/HostileWorks.h"

#include "src/content/MDataMgr.h"
#include "src/core/Localization.h"
#include "src/core/util/UtilJson.h"
#include "src/works/GalleryDataModel.h"

#include <sys/resource.h>
#include <zlib.h>

namespace tovrik {

namespace {

constexpr int MOST_MEGABYTES = 1000;  // that such works may add, with what a sanitizer keeps

// This is the peak of the process, in kilobytes on Linux, and it never falls. A difference of two
// values therefore shows growth beyond the earlier peak, not what is in use now.
int MostMegabytesSoFar() {
  rusage usage{};
  ::getrusage(RUSAGE_SELF, &usage);
  return static_cast<int>(usage.ru_maxrss / 1024);
}

std::string TellMemory(const std::string& what, int before) {
  const int taken = MostMegabytesSoFar() - before;
  return taken < MOST_MEGABYTES ? "" : what + " took " + std::to_string(taken) + " MB";
}

// Gives the lowest 32 bits, highest byte first, as PNG wants its numbers: 9999 is 0x270F and
// becomes 00 00 27 0F.
std::string BigEndian(uint64_t number) {
  std::string bytes;
  for (int shift = 24; shift >= 0; shift -= 8) bytes += static_cast<char>(number >> shift);
  return bytes;
}

std::string Chunk(const std::string& content) {  // with its type
  // The checksum covers type and content, but the length in front leaves out the four letters of
  // the type: IEND alone has length 0.
  const uLong sum =
      ::crc32(0, reinterpret_cast<const Bytef*>(content.data()), static_cast<uInt>(content.size()));
  return BigEndian(content.size() - 4) + content + BigEndian(sum);
}

// All black, and next to nothing as a file.
std::string BlackPng(uint32_t side) {
  // A row is one filter byte and one bit for each pixel: 1 + 1250 = 1251 bytes for a side of 9999,
  // about 12.5 MB for the picture. At four bytes a pixel it would be 400 MB.
  const std::string rows(size_t{side} * (1 + (side + 7) / 8), '\0');
  uLongf size = ::compressBound(rows.size());
  std::string packed(size, '\0');
  ::compress(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(rows.data()),
             rows.size());
  packed.resize(size);
  // The length 5 is given because the string holds zeros, at which it would otherwise end. Its
  // first byte is the depth of one bit that the rows are made for.
  return "\x89PNG\r\n\x1a\n" +
         Chunk("IHDR" + BigEndian(side) + BigEndian(side) + std::string("\1\0\0\0\0", 5)) +
         Chunk("IDAT" + packed) + Chunk("IEND");
}

GalleryDataModel RoomWith(int count, const GalleryItemModel& thing) {
  GalleryDataModel room;
  room.interior_save_data = std::make_shared<InteriorSaveData>();
  room.interior_save_data->gallery_base_id = 1;
  for (int i = 0; i < count; ++i) {
    room.gallery_item_list.push_back(thing);
    room.gallery_item_list.back().unique_id = i;
  }
  return room;
}

GalleryItemModel Thing(int gallery_obj_id) {
  return {.item_type = GalleryParam::ITEM_TYPE::OBJ, .gallery_obj_id = gallery_obj_id, .rot = NO_ROTATION};
}

// This is a single thing in its room, however many figures stand in it, so counting the things of
// a room doesn't show its weight.
GalleryItemModel Crowd(int count) {
  GalleryItemModel diorama{.item_type = GalleryParam::ITEM_TYPE::ZR_DIORAMA, .rot = NO_ROTATION};
  diorama.zr_diorama_model = std::make_shared<ZRDiorama::MODEL>();
  diorama.zr_diorama_model->_zr_obj_snapshot_model_list.resize(
      static_cast<size_t>(count), {.zr_package_name = "Mano_tan", .scale = Vec3(1)});
  return diorama;
}

}  // namespace

HostileWorks::HostileWorks() {
  _thumbnails = {BlackPng(9999), BlackPng(4900)};
}

std::string HostileWorks::SeePosts() {
  OpenStage();
  // Taken once the stage is open, so that starting the app isn't counted.
  const int before = MostMegabytesSoFar();
  boost::json::array posts;
  for (int number = 20; number > 0; --number) posts.push_back(Post(number));
  Answer("get_data", PageOf(posts, true));
  Page()._feed->EnableMultiColnumMode(true);
  Page()._feed->Search({.SearchType = AppSNS::SearchType::Keyword, .Keyword = "neko"});
  WaitForPages(1);
  app.TakePicture("hostile-posts");
  return TellMemory("the posts", before);
}

std::string HostileWorks::VisitRooms() {
  constexpr int WALL = 1, ARMCHAIR = 116;  // the first one costs nothing
  const std::pair<const char*, GalleryDataModel> ROOMS[] = {{"of armchairs", RoomWith(3000, Thing(ARMCHAIR))},
                                                            {"of walls", RoomWith(3000, Thing(WALL))},
                                                            {"with a crowd", RoomWith(1, Crowd(3000))}};
  Open("Home");
  const int before = MostMegabytesSoFar();
  for (const auto& [name, room] : ROOMS) {
    const std::string reply =
        serialize(boost::json::object{{"slot_id", 1},
                                      {"is_public", 1},
                                      {"gallery_obj_data", Util::JsonSerializeObject(room)},
                                      {"gallery_img_data", boost::json::array()}});
    game.Answer("gallery/load", {.res = reply});
    // The scripted server is there for the room alone. The sample server is set again before the
    // dialog is closed, because Home is loaded after that.
    BootSetting::Data().SetApiServerUrl(game.Address());
    VekApp::Instance().LoadScene("gallery", "TARGET_USER_ID=1000,TARGET_USER_NAME=Mio");
    WaitToSee("ErrorDialogCanvas/Window");
    app.TakePicture("hostile-room");
    const std::string told = app.TextOf("ErrorDialogCanvas/Window");
    if (told.find(GetTextData("gallery_too_large")->text) == told.npos)
      return std::string("a room ") + name + " is answered by: " + told;
    BootSetting::Data().SetApiServerUrl(server.Address() + "/api");
    app.Tap("ErrorDialogCanvas/Window/Buttons/Button1");
    WaitForPage("Home");
  }
  return TellMemory("the rooms", before);
}

}  // namespace tovrik
