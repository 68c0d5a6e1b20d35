/*
 * Builds zip archives in memory, opens them as bundles and checks which assets come out, on which
 * thread and in which frame. Archive makes the bytes, and Open reads them at once, while
 * Bundle::OpenAsync hands them to workers. An asynchronous request takes two steps to finish:
 * FinishWork waits for the workers, then Engine::Step reports the result. The fixture collects log
 * messages, because damaged content is expected to cost a message and a null result rather than an
 * exception.
 */
#include "engine/assets/Bundle.h"
#include "engine/audio/AudioClip.h"
#include "engine/base/Log.h"
#include "engine/core/Engine.h"
#include "engine/core/Scene.h"
#include "engine/core/Template.h"
#include "engine/core/Work.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Texture.h"

#include <gtest/gtest.h>

#include <zip.h>

#include <cstring>
#include <filesystem>
#include <fstream>
#include <thread>

using namespace engine;

namespace {

using Files = std::vector<std::pair<std::string, std::string>>;

std::string Archive(const Files& files) {
  // The process id keeps test processes that run side by side out of each other's file.
  const auto path = std::filesystem::temp_directory_path() / ("bundle_test_" + std::to_string(getpid()));
  zip_t* archive = zip_open(path.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
  for (const auto& [key, bytes] : files) {
    // The zero leaves the bytes with the caller. They are read when the archive is closed, so they
    // have to live until then.
    zip_source_t* source = zip_source_buffer(archive, bytes.data(), bytes.size(), 0);
    const zip_int64_t index = zip_file_add(archive, key.c_str(), source, ZIP_FL_ENC_UTF_8);
    // Every second file is stored without compression, so that a bundle of several files covers
    // both ways of reading.
    if (index % 2) zip_set_file_compression(archive, static_cast<zip_uint64_t>(index), ZIP_CM_STORE, 0);
  }
  EXPECT_EQ(zip_close(archive), 0);
  std::ifstream file(path, std::ios::binary);
  std::string bytes(std::istreambuf_iterator<char>(file), {});
  std::filesystem::remove(path);
  return bytes;
}

std::shared_ptr<Bundle> Open(std::string bytes) {
  return Bundle::Open(std::make_unique<MemoryStream>(std::move(bytes)), "the test's bundle");
}

std::string Tone() {
  std::ifstream file("tests/data/sounds/tone.wav", std::ios::binary);
  return std::string(std::istreambuf_iterator<char>(file), {});
}

class BundleTest : public testing::Test {
 protected:
  // The hook writes into this fixture, so the destructor must take it away before the log is gone.
  BundleTest() {
    Log::SetHook([this](const std::string& message, const std::string&, LogType) { log += message + "\n"; });
  }
  ~BundleTest() override { Log::SetHook(nullptr); }
  Engine engine;
  std::string log;
};

TEST_F(BundleTest, NamesAreMatchedFromTheWholeKeyDownToTheStem) {
  const std::string top = "Assets/Pictures/";
  const auto bundle = Open(Archive({{top + "Sub/Pose0.txt", "in a folder"},
                                    {top + "Pose0.wav", Tone()},
                                    {top + "Pose0.png", Texture(2, 3).EncodePng()},
                                    {top + "Pose0.txt", "a text"},
                                    {"Pose0.txt", "at the top"},
                                    {top + "Figure.txt", "no template"},
                                    {top + "Figure.json", R"({"name": "Figure"})"},
                                    {top + "Sky.mat.json", R"({})"},
                                    {top + "絵.v2.txt", "with dots"}}));
  ASSERT_TRUE(bundle);
  // A whole key wins over a longer path that ends the same, and case doesn't matter. Partial paths
  // match from a folder's start, so "ose0.txt" finds nothing. Without an ending the first match in
  // the archive counts: "pose0" finds the one in Sub. Only the last ending of a text may be left
  // out, hence "絵.v2" but not "絵". A key of another type, such as the WAV, isn't found as text.
  const struct {
    const char *asked, *found;
  } cases[] = {
      {"Assets/Pictures/Pose0.txt", "a text"},
      {"assets/pictures/POSE0.TXT", "a text"},
      {"Pose0.txt", "at the top"},
      {"Pictures/Pose0.txt", "a text"},
      {"pose0", "in a folder"},
      {"Pictures/Pose0", "a text"},
      {"絵.v2", "with dots"},
      {"絵", nullptr},
      {"ose0.txt", nullptr},
      {"Other/Pose0.txt", nullptr},
      {"Pose0.wav", nullptr},
      {"", nullptr},
  };
  for (const auto& each : cases) {
    const auto text = bundle->Load<TextFile>(each.asked);
    EXPECT_EQ(text ? text->text : "none", each.found ? each.found : "none") << each.asked;
  }
  // The same stem gives a clip, a sprite or a text, depending on the type asked for.
  EXPECT_TRUE(bundle->Load<AudioClip>("Pose0"));
  const auto sprite = bundle->Load<Sprite>("Pose0");
  ASSERT_TRUE(sprite);
  EXPECT_EQ(sprite->Size(), Vec2(2, 3));
  EXPECT_TRUE(bundle->Load<Texture>(top + "Pose0.png"));
  EXPECT_TRUE(bundle->Load<Material>("Sky"));
  // Templates are stored as .json but also answer to .prefab. The text with the same stem doesn't
  // get in the way.
  for (const char* asked : {"Figure.prefab", "Assets/Pictures/figure.Prefab", "Figure"}) {
    const auto figure = bundle->Load<Template>(asked);
    ASSERT_TRUE(figure) << asked;
    EXPECT_EQ(figure->Instantiate().Name(), "Figure(Clone)");
  }
}

TEST_F(BundleTest, AssetsOutliveTheBundle) {
  auto bundle = Open(Archive({{"a/b.wav", Tone()}, {"b.txt", "one"}, {"odd/", ""}, {"c.txt", "two"}}));
  ASSERT_TRUE(bundle);
  // The folder entry "odd/" isn't an asset and is left out; the others keep the archive's order.
  EXPECT_EQ(bundle->Names(), (std::vector<std::string>{"a/b.wav", "b.txt", "c.txt"}));
  EXPECT_EQ(bundle->LoadAll<TextFile>().at(1)->text, "two");
  const auto clip = bundle->Load<AudioClip>("b");
  ASSERT_TRUE(clip);
  // Both names lead to one shared object, which is decoded once.
  EXPECT_EQ(clip, bundle->Load<AudioClip>("a/b.wav"));
  // Unloading empties the bundle, but the clip belongs to whoever holds it and keeps its samples
  // even after the bundle is destroyed.
  bundle->Unload();
  EXPECT_FALSE(bundle->Load<AudioClip>("b"));
  EXPECT_TRUE(bundle->Names().empty());
  bundle.reset();
  EXPECT_NEAR(clip->Length(), 0.25f, 0.001f);
}

// Notes which thread has read it.
class Probe : public Asset {
 public:
  static std::shared_ptr<Probe> Read(const AssetFile& file) {
    if (file.bytes == "damaged") throw std::runtime_error("damaged");
    return std::make_shared<Probe>();
  }
  // Set when the probe is made, so it tells whether a worker or the test's own thread decoded the
  // file.
  const std::thread::id reader = std::this_thread::get_id();
};
ENGINE_DATA_ASSET(Probe, ".probe")

TEST_F(BundleTest, WorkersDecodeBeforeTheBundleIsReported) {
  const auto request = Bundle::OpenAsync(
      std::make_unique<MemoryStream>(Archive({{"a.probe", "a"},
                                              {"b.probe", "damaged"},
                                              {"c.png", Texture(2, 3, {1, 2, 3, 255}).EncodePng()},
                                              {"d.probe", std::string(5 << 20, 'd')},
                                              {"e.probe", "e"}})),
      "mixed");
  FinishWork();
  // The workers are done, but a request changes state only within a frame, so callers never see it
  // change halfway through one.
  EXPECT_FALSE(request.IsDone());
  engine.Step();
  const auto bundle = request.Result();
  ASSERT_TRUE(bundle);
  // The damaged probe isn't reported while decoding ahead, but when somebody asks for it.
  EXPECT_EQ(log, "");
  const auto ahead = bundle->Load<Probe>("a");
  EXPECT_NE(ahead->reader, std::this_thread::get_id());
  EXPECT_EQ(bundle->Load<Probe>("a"), ahead);
  EXPECT_FALSE(bundle->Load<Probe>("b"));
  EXPECT_NE(log.find("b.probe can't be read as Probe: damaged"), std::string::npos) << log;
  // The rest of a large collection waits until somebody wants it.
  EXPECT_EQ(bundle->Load<Probe>("e")->reader, std::this_thread::get_id());
  // One picture, whoever asks in which form.
  const auto sprite = bundle->Load<Sprite>("c");
  EXPECT_EQ(sprite->texture, bundle->Load<Texture>("c"));
  EXPECT_EQ(sprite->texture->At(1, 2), (Pixel{1, 2, 3, 255}));
}

// What is built from them would hold up one frame.
TEST_F(BundleTest, LargeBundlesAreReportedOneAFrame) {
  std::vector<BundleRequest> requests;
  // At 700,000 bytes apiece these count as large: after n frames exactly n requests are done,
  // though the workers finished all three beforehand.
  for (int i = 0; i < 3; ++i)
    requests.push_back(Bundle::OpenAsync(
        std::make_unique<MemoryStream>(Archive({{"a.probe", std::string(700'000, 'a')}})), "large"));
  FinishWork();
  for (int frame = 1; frame <= 3; ++frame) {
    engine.Step();
    EXPECT_EQ(std::ranges::count_if(requests, &BundleRequest::IsDone), frame);
  }
}

TEST_F(BundleTest, OpensWithinAFrame) {
  const auto good = Bundle::OpenAsync(std::make_unique<MemoryStream>(Archive({{"a.txt", "a"}})), "good");
  const auto bad = Bundle::OpenAsync(std::make_unique<MemoryStream>(std::string(5000, 'x')), "noise");
  const auto missing = Bundle::OpenAsync(FileStream::Open("missing"), "missing");
  std::string archive = Archive({{"a.txt", "a"}});
  // A zip entry's header takes 30 bytes and the name "a.txt" 5, so the content starts at byte 35.
  archive[35] ^= 1;  // in the text, behind its name
  const auto flipped = Bundle::OpenAsync(std::make_unique<MemoryStream>(archive), "flipped");
  EXPECT_FALSE(good.IsDone());
  EXPECT_FALSE(good.Result());
  FinishWork();
  engine.Step();
  // Done doesn't mean opened: failures are done too, with a null result.
  EXPECT_TRUE(good.IsDone() && bad.IsDone() && missing.IsDone());
  EXPECT_TRUE(good.Result());
  EXPECT_FALSE(bad.Result());
  EXPECT_FALSE(missing.Result());
  EXPECT_FALSE(flipped.Result());
  EXPECT_NE(log.find("noise can't be read as a bundle"), std::string::npos);
}

TEST_F(BundleTest, DamageCostsOnlyWhatItHits) {
  // Every cut and every flipped byte gives none or another text, and never more than a log line.
  const std::string whole = Archive({{"a.txt", std::string(100, 'a')}, {"b.txt", "bbbb"}});
  for (size_t i = 0; i < whole.size(); ++i) {
    // A zip keeps its directory at the end, so any cut loses part of it and nothing opens.
    EXPECT_FALSE(Open(whole.substr(0, i)));
    std::string flipped = whole;
    flipped[i] = static_cast<char>(~flipped[i]);
    // Some flips spoil the archive and give no bundle, others spoil one entry. What still loads
    // must be one of the two original texts, unaltered.
    if (const auto bundle = Open(flipped)) {
      for (const auto& text : bundle->LoadAll<TextFile>())
        EXPECT_TRUE(text->text == "bbbb" || text->text == std::string(100, 'a'));
    }
  }
}

TEST_F(BundleTest, BombsAreRefused) {
  // The first size, over 1.8 billion bytes, is refused as stated. The second understates the real
  // 1000 bytes and shows itself while unpacking.
  for (const auto& [stated, complaint] :
       {std::pair(0x70000000u, "it is too large"), {10u, "it is larger than it says"}}) {
    std::string archive = Archive({{"bomb.txt", std::string(1000, 'x')}, {"good.txt", "good"}});
    // These four bytes open the first entry of the zip directory, and its unpacked size stands 24
    // bytes in. The bomb is the first file, so this is its entry.
    const size_t directory = archive.find("PK\1\2");
    std::memcpy(&archive[directory + 24], &stated, sizeof stated);
    const auto bomb = Open(archive);
    ASSERT_TRUE(bomb);
    // The good file still loads beside the refused one.
    EXPECT_EQ(bomb->LoadAll<TextFile>().size(), 1);
    EXPECT_NE(log.find(complaint), std::string::npos);
  }

  // Templates that contain each other.
  const auto ring = Open(Archive({{"a.json", R"({"name": "a", "children": [{"use": "b"}]})"},
                                  {"b.json", R"({"name": "b", "children": [{"use": "a"}]})"}}));
  // Building a needs b, which needs a again. The load has to end with null and a message instead
  // of going round forever.
  EXPECT_FALSE(ring->Load<Template>("a"));
  EXPECT_NE(log.find("a part of itself"), std::string::npos);
}

}  // namespace
