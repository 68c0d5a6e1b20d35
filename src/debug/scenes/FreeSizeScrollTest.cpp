/*
 * Fills a custom scroll with 150 numbered rows of differing heights and widths. OnStart makes the
 * data and sets up the scroll, which gets this component as its source of element objects; each of
 * those writes a row's number and colour into its scene object.
 */
#include "src/debug/scenes/FreeSizeScrollTest.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace tovrik {

ENGINE_COMPONENT(FreeSizeScrollTest)

namespace {

constexpr Color FromBytes(int r, int g, int b) {
  return {static_cast<float>(r) / 255, static_cast<float>(g) / 255, static_cast<float>(b) / 255, 1};
}

class ElementTest : public CustomScroll::ListElementObject {
 public:
  void InitListSceneObject(SceneObject& element) override {
    _image = element.Find("Image")->Get<Image>();
    _text = element.Find("Text")->Get<RichText>();
  }
  void SetListElemData(const std::shared_ptr<CustomScroll::ScrollData>& data) override {
    static constexpr Color COLORS[] = {FromBytes(255, 165, 0), FromBytes(0, 191, 255),
                                       FromBytes(238, 130, 238), FromBytes(255, 228, 181),
                                       FromBytes(250, 128, 114)};
    // The cast is unchecked and relies on OnStart putting nothing but ScrollDataTest into the
    // list.
    const int id = static_cast<const FreeSizeScrollTest::ScrollDataTest&>(*data)._testData.Id;
    _text->SetText(std::to_string(id));
    // Ids start at 1, so the remainder stays within 0 to 4: id 1 takes the second colour and id 5
    // the first.
    _image->SetColor(COLORS[id % 5]);
  }

 private:
  Ref<RichText> _text;
  Ref<Image> _image;
};

}  // namespace

void FreeSizeScrollTest::OnStart() {
  constexpr int ROWS = 150;
  constexpr int HEIGHTS[] = {20, 40, 10, 60, 30, 80, 50, 20, 70, 40, 10, 30};
  constexpr int COLUMNS[] = {1, 1, 1, 2, 1, 1, 1, 1, 3, 1, 1, 1};
  const auto rows = std::make_shared<std::vector<std::shared_ptr<CustomScroll::ScrollData>>>();
  // The pattern repeats after 12 rows. Id 9 has height 70, thus 3.5 column widths, and spans 3
  // columns; id 21 is the same again.
  for (int i = 0; i < ROWS; ++i)
    rows->push_back(std::make_shared<ScrollDataTest>(
        TestData{.Id = i + 1, .Height = HEIGHTS[i % 12], .ColNum = COLUMNS[i % 12]}));
  _customScroll->Init(*this);
  // No row may span more than this; the widest in COLUMNS takes all 3.
  _customScroll->SetColNum(3);
  _customScroll->AddElemObject(*_listElementObject, 40);
  _customScroll->SetData(rows);
  _customScroll->SetupEnd();
}

std::unique_ptr<CustomScroll::ListElementObject> FreeSizeScrollTest::CreateListElementClass() {
  // A new one per call, as each keeps the text and image of a single element.
  return std::make_unique<ElementTest>();
}

}  // namespace tovrik
