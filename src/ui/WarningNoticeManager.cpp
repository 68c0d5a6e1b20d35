#include "src/ui/WarningNoticeManager.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "platform/Preferences.h"
#include "src/core/AppRoot.h"
#include "src/net/UserData.h"
#include "src/ui/widgets/ToggleText.h"

#include <boost/algorithm/string.hpp>

#include <charconv>

namespace tovrik {

ENGINE_COMPONENT(WarningNoticeDialog)
ENGINE_COMPONENT(WarningNoticeManager)

void WarningNoticeDialog::SetHideCheck(bool is_shown) {
  if (_hide_check_toggle) _hide_check_toggle->Owner().SetActive(is_shown);
}

bool WarningNoticeDialog::IsHideCheckOn() const {
  return _hide_check_toggle && _hide_check_toggle->isOn();
}

// ---- The manager ------------------------------------------------------------------------------

static bool Contains(const std::vector<int>& ids, int id) {
  return std::find(ids.begin(), ids.end(), id) != ids.end();
}

// The app takes itself for its Android build.
static bool IsForThisPlatform(const ResponseWarningNoticeModel& notice) {
  return notice.platform == 0 || notice.platform == 1;
}

std::string WarningNoticeManager::HideWarningNoticeKey() const {
  return _hide_warning_notice_key + std::to_string(UserData::Instance()._user_data.user_id);
}

void WarningNoticeManager::SetData(const std::vector<ResponseWarningNoticeModel>& notices) {
  _warning_notice_data = notices;
  LoadHideWarningNoticeKey();
}

void WarningNoticeManager::LoadHideWarningNoticeKey() {
  _hide_warning_notice_id_list.clear();
  std::vector<std::string> pieces;
  const std::string text = platform::Preferences::GetText(HideWarningNoticeKey());
  boost::split(pieces, text, boost::is_any_of(","));
  for (const std::string& piece : pieces) {
    if (piece.empty()) continue;
    int id = 0;
    const char* end = piece.data() + piece.size();
    const auto [rest, error] = std::from_chars(piece.data(), end, id);
    if (error != std::errc() || rest != end) {  // damaged: better to show a notice again than to miss one
      _hide_warning_notice_id_list.clear();
      return;
    }
    _hide_warning_notice_id_list.push_back(id);
  }
}

void WarningNoticeManager::SaveHideWarningNoticeKey() const {
  std::string text;
  for (const int id : _hide_warning_notice_id_list) text += std::to_string(id) + ",";
  platform::Preferences::SetText(HideWarningNoticeKey(), text);
}

bool WarningNoticeManager::IsCanDispDialog(int id) const {
  return !Contains(_disped_warning_notice_id_list, id);
}

void WarningNoticeManager::ShowWarningNotice() {
  if (!_warning_notice_data || AppRoot::Get().IsTutorialPlaying()) return;
  const std::string scene = Scenes::Active().Name();
  const auto notices = *_warning_notice_data;
  for (auto notice = notices.rbegin(); notice != notices.rend(); ++notice) {
    const int id = notice->warning_notice_id;
    if (IsCanDispDialog(id) && notice->disp_flg && !Contains(_hide_warning_notice_id_list, id) &&
        boost::iequals(notice->scene_name, scene))
      CreateDialog(*notice);
  }
  _dialog_base->Owner().SetActive(false);
}

void WarningNoticeManager::CreateDialog(const ResponseWarningNoticeModel& notice) {
  if (!IsForThisPlatform(notice)) return;
  const int id = notice.warning_notice_id;
  _disp_warning_notice_id_list.push_back(id);
  _disped_warning_notice_id_list.push_back(id);
  const Ref<WarningNoticeDialog> dialog = _dialog_base->Owner().Copy(Owner()).Get<WarningNoticeDialog>();
  dialog->SetIsAutoWindowSize(false);
  dialog->SetHideCheck(notice.hide_check);
  dialog->OpenDialog(notice.title_id, notice.text_id, [this, id, dialog] { OnCloseDialog(id, dialog); });
}

void WarningNoticeManager::OnCloseDialog(int id, Ref<WarningNoticeDialog> dialog) {
  std::erase(_disp_warning_notice_id_list, id);
  if (_warning_notice_data)
    std::erase_if(*_warning_notice_data, [id](const auto& notice) { return notice.warning_notice_id == id; });
  if (!dialog->IsHideCheckOn()) return;
  AddHideWarningNoticeKey(id);
  SaveHideWarningNoticeKey();
}

}  // namespace tovrik
