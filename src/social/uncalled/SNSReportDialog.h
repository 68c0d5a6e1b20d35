// Asks why a post is to be reported. No screen calls this.
#pragma once

#include "src/core/Host.h"
#include "src/ui/AnimEndBehaviour.h"
#include "src/ui/CustomScroll.h"

namespace engine {
class Button;
}

namespace tovrik {

class SNSReportDialog : public AnimEndBehaviour, public CustomScroll::ICustomScroll {
 public:
  class ISNSReportDialog {
   public:
    virtual ~ISNSReportDialog() = default;
    virtual void OnSelect(int reason_id) = 0;
  };

  // A row of the file of reasons.
  struct NotSuitableData {
    int reason_id = 0;
    std::string reason_text;  // the key of a text, or the text itself
    BOOST_DESCRIBE_CLASS(NotSuitableData, (), (reason_id, reason_text), (), ())
  };
  struct NotSuitableDataFile {
    static constexpr const char* PATH = "mdata/m_sns_not_suitable_data.json";
    std::vector<NotSuitableData> record_data;
    BOOST_DESCRIBE_CLASS(NotSuitableDataFile, (), (record_data), (), ())
  };
  static std::vector<NotSuitableData> ReadNotSuitableDataFile();  // empty when there is none

  void Init(Host<ISNSReportDialog> host);
  void Show() override;
  int GetSelectListItem() const;  // -1: there is nothing to choose

  std::unique_ptr<CustomScroll::ListElementObject> CreateListElementClass() override;
  void OnContentsHead() override {}
  void OnContentsEnd() override {}

 private:
  struct ListData;

  Host<ISNSReportDialog> _interfaceObject;
  Ref<Button> _maskButton;
  Ref<Button> _cancelButton;
  Ref<Button> _okButton;
  Ref<SceneObject> _listObject;
  Ref<CustomScroll> _customScroll;
  std::shared_ptr<CustomScroll::ScrollData> _selectData;  // always one of the rows, if there are any

  ENGINE_DESCRIBE(SNSReportDialog, AnimEndBehaviour, _maskButton, _cancelButton, _okButton, _listObject,
                  _customScroll)
};

}  // namespace tovrik
