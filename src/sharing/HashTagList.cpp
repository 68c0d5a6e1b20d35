/*
 * Fills a CustomScroll with one row per hashtag. SetData makes the row data and hands it over; the
 * scroll gets its row objects from CreateListElementClass and binds them to the data they are to
 * show. The check box writes into that shared data, not into the row object.
 */
#include "src/sharing/HashTagList.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(HashTagList)

namespace {

class ListElement : public CustomScroll::ListElementObject {
 public:
  void InitListSceneObject(SceneObject& element) override {
    _text = element.Find("Text")->Get<RichText>();
    _checkBox = element.Find("checkBox")->Get<Toggle>();
  }
  void SetListElemData(const std::shared_ptr<CustomScroll::ScrollData>& data) override {
    const auto row = std::static_pointer_cast<HashTagList::HashTagListData>(data);
    _text->SetText(row->_hashTag);
    // Quietly, since the box may still have the action of the row shown before, which would change
    // that row's choice.
    _checkBox->SetValueQuietly(row->_isOn);
    Util::SetToggleAct(_checkBox, [row](bool is_on) { row->_isOn = is_on; });
  }

 private:
  Ref<RichText> _text;
  Ref<Toggle> _checkBox;
};

}  // namespace

void HashTagList::SetData(const std::vector<std::string>& hashtags) {
  constexpr int ELEMENTS = 8;
  const auto rows = std::make_shared<CustomScroll::Rows::element_type>();
  for (const std::string& hashtag : hashtags) {
    const auto row = std::make_shared<HashTagListData>();
    row->_hashTag = hashtag;
    // Height by width: a template 100 high and 800 wide gives 0.125.
    row->_aspect = _listObject->Rect().Height() / _listObject->Rect().Width();
    rows->push_back(row);
  }
  CustomScroll& scroll = *Get<CustomScroll>();
  scroll.Init(*this);
  scroll.Reset();
  scroll.AddElemObject(*_listObject, ELEMENTS);
  scroll.SetData(rows);
  scroll.SetupEnd();
}

std::unique_ptr<CustomScroll::ListElementObject> HashTagList::CreateListElementClass() {
  return std::make_unique<ListElement>();
}

}  // namespace tovrik
