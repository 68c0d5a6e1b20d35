/*
 * Lets the user pick one reason from a list that is read from a file, and hands the id of that
 * reason to the host. Init must run before Show, since it stores the host and prepares the scroll
 * list. Show turns the file's rows into scroll data and chooses the first one. The list's elements
 * share _selectData with the dialog: a tap on a check box writes it, and the OK button reads it.
 */
#include "src/social/uncalled/SNSReportDialog.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "src/core/Localization.h"
#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"
#include "src/ui/UtilBinding.h"
#include "src/ui/uncalled/CheckBox.h"

namespace tovrik {

ENGINE_COMPONENT(SNSReportDialog)

struct SNSReportDialog::ListData : CustomScroll::ScrollData {
  ListData(NotSuitableData reason, float aspect) : _reason(std::move(reason)), _aspect(aspect) {}
  // The aspect is height over width, so a template of 600 by 90 gives every row a height of 0.15.
  float GetHeight() const override { return _aspect; }
  NotSuitableData _reason;
  float _aspect;
};

std::vector<SNSReportDialog::NotSuitableData> SNSReportDialog::ReadNotSuitableDataFile() {
  const auto file =
      ReadSavedRecord<NotSuitableDataFile>(VekPath::GetInstallDataPath(NotSuitableDataFile::PATH));
  return file ? file->record_data : std::vector<NotSuitableData>();
}

void SNSReportDialog::Init(Host<ISNSReportDialog> host) {
  _interfaceObject = host;
  for (const Ref<Button>& button : {_maskButton, _cancelButton})
    Util::SetButtonAct(
        button, [this] { CancelHideAnim(); }, DEFAULT_SE::CANCEL);
  Util::SetButtonAct(_okButton, [this] {
    // Without any rows nothing is chosen, and OK closes the dialog without a word to the host.
    if (_selectData) _interfaceObject->OnSelect(GetSelectListItem());
    HideAnim();
  });
  _listObject->SetActive(false);
  _customScroll->Init(*this);
  Owner().SetActive(false);
}

void SNSReportDialog::Show() {
  const Vec2 size = _listObject->Rect().Size();
  const auto rows = std::make_shared<std::vector<std::shared_ptr<CustomScroll::ScrollData>>>();
  for (const NotSuitableData& reason : ReadNotSuitableDataFile())
    rows->push_back(std::make_shared<ListData>(reason, size.y / size.x));
  _selectData = rows->empty() ? nullptr : rows->front();
  _customScroll->Reset();
  _customScroll->AddElemObject(*_listObject, 8);
  _customScroll->SetData(rows);
  _customScroll->SetupEnd();
  AnimEndBehaviour::Show();
}

int SNSReportDialog::GetSelectListItem() const {
  return _selectData ? static_cast<const ListData&>(*_selectData)._reason.reason_id : -1;
}

std::unique_ptr<CustomScroll::ListElementObject> SNSReportDialog::CreateListElementClass() {
  struct Element : CustomScroll::ListElementObject {
    explicit Element(SNSReportDialog& dialog) : _dialog(dialog) {}
    void InitListSceneObject(SceneObject& element) override {
      _box = element.Find("checkBox")->Get<CheckBox>();
      _box->SetGroupCheckBoxMode(true);
      _box->AddListener([this] {
        // The choice is stored before the update, because SetListElemData derives each mark from
        // _selectData.
        _dialog._selectData = _data;
        _dialog._customScroll->UpdateList();
      });
    }
    void SetListElemData(const std::shared_ptr<CustomScroll::ScrollData>& data) override {
      _data = data;
      GetTextData(static_cast<const ListData&>(*data)._reason.reason_text)
          ->Apply_ToUI(_mainObject->Find("Label")->Get<RichText>());
      // Pointers are compared, not ids, so of two rows with the same id just one is marked.
      _box->SetSelect(data == _dialog._selectData);
    }
    SNSReportDialog& _dialog;
    Ref<CheckBox> _box;
    std::shared_ptr<CustomScroll::ScrollData> _data;
  };
  return std::make_unique<Element>(*this);
}

}  // namespace tovrik
