/*
 * Lets the user pick a suggested hashtag in two steps and hands it to the host. Init reads the
 * suggestions into _holder, grouped by category, and binds both panels; Show fills the first, and
 * a tap on a category there runs OpenCategory, which fills the second. Ticking a box stores its
 * text in _hashTag, which Search passes on after it has begun to close the dialog. Init has to
 * come before Show, since Show and OpenCategory use _holder without checking it.
 */
#include "src/social/uncalled/SNSHashTagListDialog.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Text.h"
#include "src/content/MDataMgr.h"
#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"
#include "src/ui/UtilBinding.h"
#include "src/ui/uncalled/CheckBox.h"

namespace tovrik {

ENGINE_COMPONENT(SNSHashTagListDialog)

namespace {

constexpr int ELEMENTS = 8;

}  // namespace

// The height is given as a share of the width: a template 600 wide and 90 high makes GetHeight
// return 0.15.
struct SNSHashTagListDialog::Row : CustomScroll::ScrollData {
  Row(LocalHashTag tag, float aspect) : _tag(std::move(tag)), _aspect(aspect) {}
  float GetHeight() const override { return _aspect; }
  LocalHashTag _tag;
  float _aspect;
};

struct SNSHashTagListDialog::CategoryElement : CustomScroll::ListElementObject {
  explicit CategoryElement(SNSHashTagListDialog& dialog) : _dialog(dialog) {}
  void InitListSceneObject(SceneObject& element) override {
    // The category is read at the tap and not when the button is bound, so an element that has
    // been given another row since then opens the one it shows now.
    Util::SetButtonAct(element, "", [this] { _dialog.OpenCategory(_category1); });
  }
  void SetListElemData(const std::shared_ptr<CustomScroll::ScrollData>& data) override {
    const LocalHashTag& tag = static_cast<const Row&>(*data)._tag;
    _category1 = tag.category1;
    _mainObject->Find("categroyText")->Get<RichText>()->SetText(tag.hash_tag);
  }
  SNSHashTagListDialog& _dialog;
  int _category1 = 0;
};

struct SNSHashTagListDialog::TagElement : CustomScroll::ListElementObject {
  explicit TagElement(SNSHashTagListDialog& dialog) : _dialog(dialog) {}
  void InitListSceneObject(SceneObject& element) override {
    _box = element.Find("checkBox")->Get<CheckBox>();
    _box->AddListener([this] {
      // A new tick replaces the tag chosen before, and taking the tick away leaves none. The list
      // is updated afterwards because the box of the former tag may still be in view.
      _dialog._hashTag = _box->IsSelect() ? std::optional(_tag) : std::nullopt;
      _dialog._category2._list->UpdateList();
    });
  }
  void SetListElemData(const std::shared_ptr<CustomScroll::ScrollData>& data) override {
    _tag = static_cast<const Row&>(*data)._tag.hash_tag;
    _mainObject->Find("Label")->Get<RichText>()->SetText(_tag);
    // Compared by text and not by row, so a word that occurs in two categories is ticked in both.
    // While nothing is chosen, the empty optional equals no string, not even an empty one.
    _box->SetSelect(_tag == _dialog._hashTag);
  }
  SNSHashTagListDialog& _dialog;
  Ref<CheckBox> _box;
  std::string _tag;
};

// Has all that it shows: its ends ask for nothing.
template <class Element>
struct SNSHashTagListDialog::ListHost : CustomScroll::ICustomScroll {
  explicit ListHost(SNSHashTagListDialog& dialog) : _dialog(dialog) {}
  std::unique_ptr<CustomScroll::ListElementObject> CreateListElementClass() override {
    return std::make_unique<Element>(_dialog);
  }
  void OnContentsHead() override {}
  void OnContentsEnd() override {}
  SNSHashTagListDialog& _dialog;
};

std::vector<SNSHashTagListDialog::LocalHashTag> SNSHashTagListDialog::ReadCategoryFile() {
  const auto file = ReadSavedRecord<LocalHashTagFile>(VekPath::GetInstallDataPath(LocalHashTagFile::PATH));
  return file ? file->record_data : std::vector<LocalHashTag>();
}

// The first row of a category in the file gives it its name, so the order in the file matters.
// Rows (2,-1), (1,-1), (1,5), (1,3) give the categories 1 and 2, and for category 1 the tags 3 and
// 5; category 2 gets no entry in the map. Rows with equal numbers keep their order.
void SNSHashTagListDialog::ReadHashTags() {
  HashTagHolder& holder = _holder.emplace();
  for (LocalHashTag& tag : ReadCategoryFile()) {
    tag.hash_tag = MDataMgr::Instance().GetTextString(tag.hash_tag_text_id);
    if (std::ranges::find(holder._category1List, tag.category1, &LocalHashTag::category1) ==
        holder._category1List.end())
      holder._category1List.push_back(tag);
    if (tag.category2 != LocalHashTag::ONLY_A_NAME) holder._category2ListDict[tag.category1].push_back(tag);
  }
  std::ranges::stable_sort(holder._category1List, {}, &LocalHashTag::category1);
  for (auto& [category1, tags] : holder._category2ListDict)
    std::ranges::stable_sort(tags, {}, &LocalHashTag::category2);
}

void SNSHashTagListDialog::Init(Host<ISNSHashTagListDialog> host) {
  _interfaceObject = host;
  // Read once: a further Init keeps the texts that were looked up the first time.
  if (!_holder) ReadHashTags();
  _category1 = FindLevel("Category1", std::make_shared<ListHost<CategoryElement>>(*this));
  _category2 = FindLevel("Category2", std::make_shared<ListHost<TagElement>>(*this));
  ShowLevel(0);
  Util::SetButtonAct(Owner(), "Mask", [this] { CancelHideAnim(); });
  Util::SetButtonAct(_category1._panel, "CloseButton", [this] { CancelHideAnim(); });
  Util::SetButtonAct(_category2._panel, "BackButton", [this] { ShowLevel(1); });
  Util::SetButtonAct(_category2._panel, "SearchButton", [this] { Search(); });
}

SNSHashTagListDialog::Level SNSHashTagListDialog::FindLevel(
    const char* name, std::shared_ptr<CustomScroll::ICustomScroll> host) const {
  Level level;
  level._panel = Find("DialogWindow")->Find(name);
  level._listObject = level._panel->Find("ListObject");
  level._listObject->SetActive(false);
  level._list = level._panel->Find("Scroll View")->Get<CustomScroll>();
  level._host = std::move(host);
  // The list gets a bare pointer, so the level has to keep the host alive through _host for as
  // long as the list may use it.
  level._list->Init(level._host.get());
  return level;
}

void SNSHashTagListDialog::Level::Fill(const std::vector<LocalHashTag>& tags) const {
  const Vec2 size = _listObject->Rect().Size();
  const auto rows = std::make_shared<std::vector<std::shared_ptr<CustomScroll::ScrollData>>>();
  for (const LocalHashTag& tag : tags) rows->push_back(std::make_shared<Row>(tag, size.y / size.x));
  constexpr float FRAME = 264, MOST_ROWS = 7;
  // The window grows with its rows but stays between one and seven: with rows 80 high, three tags
  // make it 264 + 240 = 504 high, twelve make it 824, and an empty list still leaves room for one
  // row.
  const float shown = std::clamp(static_cast<float>(tags.size()), 1.0f, MOST_ROWS);
  _panel->Parent()->Rect().SetSize(Axis::Vertical, FRAME + shown * size.y);
  _list->Reset();
  _list->AddElemObject(*_listObject, ELEMENTS);
  _list->SetData(rows);
  _list->SetupEnd();
}

void SNSHashTagListDialog::ShowLevel(int number) const {
  _category1._panel->SetActive(number == 1);
  _category2._panel->SetActive(number == 2);
}

void SNSHashTagListDialog::OpenCategory(int category1) const {
  ShowLevel(2);
  // A category whose rows are just names has no entry here and opens with an empty list.
  const auto found = _holder->_category2ListDict.find(category1);
  _category2.Fill(found != _holder->_category2ListDict.end() ? found->second : std::vector<LocalHashTag>());
}

void SNSHashTagListDialog::Show() {
  if (IsClosing()) Hide();  // it opens anew
  _category1.Fill(_holder->_category1List);
  ShowLevel(1);
  AnimEndBehaviour::Show();
}

void SNSHashTagListDialog::Hide() {
  // Both panels go off, so the dialog doesn't come back on the tags of the category visited last.
  ShowLevel(0);
  AnimEndBehaviour::Hide();
}

void SNSHashTagListDialog::Search() {
  HideAnim();
  // The host gets an empty string when nothing is ticked and must tell that apart from a tag.
  _interfaceObject->OnSearchButtonDown(_hashTag.value_or(""));
}

}  // namespace tovrik
