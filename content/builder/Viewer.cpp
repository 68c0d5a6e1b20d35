// Shows a model as the app draws it.
//
//   model_viewer MODEL.glb [--pose POSE.json] [--part NAME] [--mood NUMBER] [--picture FILE.png]
//
// In a window: dragging turns it, the wheel brings it nearer, Escape closes it. With --picture, from four
// sides in a file instead.
#include "content/builder/ModelChecks.h"
#include "content/builder/Photographer.h"
#include "content/sculptor/Pose.h"
#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/core/Engine.h"
#include "engine/graphics/Photo.h"
#include "engine/graphics/Renderer.h"
#include "engine/input/Input.h"
#include "platform/Storage.h"

#include <filesystem>
#include <iostream>

namespace {

using namespace engine;

constexpr const char* USAGE =
    "usage: model_viewer MODEL.glb [--pose POSE.json] [--part NAME] [--mood NUMBER] [--picture FILE.png]\n"
    "  --pose     a pose document of the figure\n"
    "  --part     shows that part alone\n"
    "  --mood     which light of a background, from 0\n"
    "  --picture  writes its four sides to a file, in place of a window\n";

// An empty text means that the option wasn't given, and main asks just that. The mood stays text
// until main turns it into a number.
struct Options {
  std::string model;
  std::string pose;
  std::string part;
  std::string mood = "0";
  std::string picture;
};

// Gives nothing when the words don't fit, and main then prints the usage. The count includes the
// program's name, so a model followed by pairs makes it even: "model_viewer a.glb --part Head" has
// 4.
std::optional<Options> ReadOptions(int count, char** arguments) {
  if (count % 2 != 0) return std::nullopt;
  Options options{.model = arguments[1]};
  // Each entry refers to a field of `options`, so writing through the entry found fills that
  // field.
  const std::pair<std::string_view, std::string&> known[] = {{"--pose", options.pose},
                                                             {"--part", options.part},
                                                             {"--mood", options.mood},
                                                             {"--picture", options.picture}};
  for (int i = 2; i < count; i += 2) {
    const auto option =
        std::ranges::find_if(known, [&](const auto& entry) { return entry.first == arguments[i]; });
    if (option == std::end(known)) return std::nullopt;
    option->second = arguments[i + 1];
  }
  // At most three digits keep the number small for std::stoi in main: "12" passes, "-1" and "1000"
  // don't.
  if (options.mood.find_first_not_of("0123456789") != options.mood.npos || options.mood.size() > 3)
    return std::nullopt;
  return options;
}

std::string Read(const std::filesystem::path& file) {
  const auto bytes = platform::Storage::ReadFile(file);
  if (!bytes) throw std::runtime_error(file.string() + " can't be read");
  return *bytes;
}

// The bytes are checked first, so that a file that is no model is refused with a reason. The
// model's folder joins the resources before the template is read, because the reader gets their
// source along with the bytes. Errors from reading are thrown again with the file's name in front.
SceneObject& Load(const std::filesystem::path& file) {
  const std::string bytes = Read(file);
  if (const std::string reason = builder::WhyNoModel(bytes); !reason.empty())
    throw std::runtime_error(file.string() + ": " + reason);
  Resources::AddFolder(std::filesystem::absolute(file).parent_path());
  try {
    return Template::Read({file.filename(), bytes, Resources::Source()})->Instantiate();
  } catch (const std::exception& error) {
    throw std::runtime_error(file.string() + ": " + error.what());
  }
}

// Turns the eye around the model by hand.
class Turntable : public Component {
 public:
  void OnFrame() override {
    if (Input::KeyWentDown(Key::Back)) Engine::Quit();
    const Vec2 pointer = Input::PointerPosition();
    // The frame in which the press begins turns nothing, so a jump of the pointer to the place of
    // the press doesn't swing the model. After that, 100 pixels make 40 degrees.
    if (Input::PointerIsDown() && !Input::PointerWentDown()) {
      constexpr float DEGREES_A_PIXEL = 0.4f;
      const Vec2 way = (pointer - _pointer) * DEGREES_A_PIXEL;
      _side -= way.x;
      // Stops a degree short of straight above and straight below, where the view would tip over.
      _height = std::clamp(_height - way.y, -89.0f, 89.0f);
    }
    _pointer = pointer;
    // The wheel multiplies the closeness instead of adding to it: five steps double it, and five
    // steps back undo that, unless a limit was met in between.
    _closeness = std::clamp(_closeness * std::exp2(Input::Wheel().y * 0.2f), 0.5f, 20.0f);
    // Asked anew in each frame, so the picture keeps its proportions when the window changes its
    // size.
    const Vec2 screen = Renderer::ScreenSize();
    podium->Face(box, _height, _side, screen.x / screen.y, _closeness);
  }

  // Set by main before the engine runs, and used in OnFrame without a test for null. The podium
  // must outlive this component.
  sculptor::Podium* podium = nullptr;
  Bounds box;

 private:
  float _height = 8;
  float _side = -25;
  float _closeness = 1;
  Vec2 _pointer{0};

  ENGINE_DESCRIBE(Turntable, Component)
};
ENGINE_COMPONENT(Turntable)

void SaveSides(sculptor::Podium& podium, const Bounds& box, const std::filesystem::path& file) {
  constexpr int SIZE = 720;
  constexpr float SIDES[] = {-25, 35, 90, 180};
  Texture sheet(SIZE * 2, SIZE * 2);
  for (int i = 0; i < 4; ++i) {
    podium.Face(box, 8, SIDES[i]);
    // The sheet is 1440 pixels square and each side fills a quarter. The first two sides lie at y
    // = 720 and the last two at y = 0, so i = 1 goes to (720, 720) and i = 2 to (0, 0).
    sheet.SetPixels(i % 2 * SIZE, (1 - i / 2) * SIZE, SIZE, SIZE,
                    TakePhoto(podium.Eye(), SIZE, SIZE)->Pixels());
  }
  if (!platform::Storage::WriteFile(file, sheet.EncodePng()))
    throw std::runtime_error(file.string() + " can't be written");
}

}  // namespace

// Ends with 2 when the words are wrong and with 1 when something fails later. The engine and the
// renderer start before the podium is made and the model is loaded.
int main(int count, char** arguments) try {
  const std::optional<Options> options = ReadOptions(count, arguments);
  if (!options) {
    std::cerr << USAGE;
    return 2;
  }
  const bool has_window = options->picture.empty();
  Engine engine;
  Renderer::Start({.width = 720, .height = 960, .window = has_window, .title = options->model});
  sculptor::Podium podium;
  podium.Eye()._background = {0.90f, 0.91f, 0.93f, 1};
  SceneObject& model = Load(options->model);
  if (!options->pose.empty()) sculptor::ApplyPose(model, ParseJson(Read(options->pose)));
  if (!options->part.empty()) builder::ShowOnly(model, options->part);
  podium.Light(model, std::stoi(options->mood));
  // A model that brings its own lights is shown before its sky; others keep the plain colour set
  // above.
  if (model.Find("LightList")) podium.Eye()._clear = Clear::Sky;
  // Measured after the pose and the choice of a part, since both change what there is to frame.
  const Bounds box = sculptor::SeenOf(model);
  if (!has_window) {
    SaveSides(podium, box, options->picture);
    return 0;
  }
  auto& turntable = podium.Eye().Owner().Add<Turntable>();
  turntable.podium = &podium;
  turntable.box = box;
  engine.Run();
  return 0;
} catch (const std::exception& error) {
  std::cerr << "model_viewer: " << error.what() << "\n";
  return 1;
}
