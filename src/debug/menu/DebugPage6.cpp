#include "src/debug/menu/DebugPage6.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "engine/video/VideoPlayer.h"
#include "src/core/VekDbg.h"
#include "src/core/util/TimeUtil.h"
#include "src/debug/menu/DebugCreateThumbnailCreate.h"
#include "src/debug/menu/DebugPage6Panels.h"
#include "src/net/apimgr/ApiManager.h"
#include "src/net/apimgr/DebugApi.h"
#include "src/ui/SoundManager.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(DebugPage6)

void DebugPage6::Initialize() {
  BindPanel(_self_tgl, _debug_page_6_self);
  BindPanel(_another_tgl, _debug_page_6_another);
  BindPanel(_existing_tgl, _debug_page_6_existing);
  InitDebugAPI();
  Owner().Add<DebugCreateThumbnailCreate>().Init(_raw_image, _video_player);
  _self_tgl->Changed().Raise(true);
}

void DebugPage6::BindPanel(Ref<Toggle> toggle, Ref<DebugPage6Panel> panel) {
  panel->Init();
  Util::SetToggleAct(toggle, [this, toggle, panel](bool is_on) {
    if (toggle == _self_tgl) VekDbg::LogFormat("ABC Self Tgl : {0}", {is_on ? "True" : "False"});
    if (!is_on) return;  // the one that is on now has told already
    for (const Ref<DebugPage6Panel>& each :
         {_debug_page_6_self, _debug_page_6_another, _debug_page_6_existing})
      each->Owner().SetActive(each == panel);
    _description_text->SetText(panel->GetText());
  });
}

// ---- The server's regular jobs ----------------------------------------------------------------

void DebugPage6::InitDebugAPI() {
  using std::chrono::days;
  _defaultDateTimeString = (TimeUtil::GetNowDateTime() - days(32)).Format("yyyy-MM-dd HH:mm:ss");
  VekDbg::Log("ABC _defaultDateTimeString : " + _defaultDateTimeString);
  _dateInputField->SetTextQuietly(_defaultDateTimeString);
  _dateInputField->Ended().Set([this](const std::string& text) { OnDateEnded(text); });
  for (Button* const button : _jobs->GetAllBelow<Button>(true))
    Util::SetButtonAct(Ref<Button>(button), [this, name = button->Owner().Name()] { RunJob(name); });
}

void DebugPage6::RunJob(const std::string& name) {
  ApiManager& api = ApiManager::Instance();
  RequestDebugSnsCronModel request;
  request.job = name;
  request.date = DateTime::Parse(*Util::TryGetDateString(_defaultDateTimeString), "yyyyMMddHHmmss").ToStamp();
  api.CreateRequest<ApiDebugSnsCronMgr>(request);
  api.SendApi<ApiDebugSnsCronMgr>([page = Ref(*this), name] {
    const int count = ApiManager::Instance().GetTypeApiMgr<ApiDebugSnsCronMgr>().Response()->changed_num;
    if (page) page->ShowResult(name + " : " + (count < 0 ? "いつも最新です" : std::to_string(count) + "件"));
  });
}

void DebugPage6::OnDateEnded(const std::string& text) {
  if (Util::TryGetDateString(text)) {
    _defaultDateTimeString = text;
  } else {
    SoundManager::OfApp()->PlayDefaultCancelSE();
    _dateInputField->SetTextQuietly(_defaultDateTimeString);
  }
}

}  // namespace tovrik
