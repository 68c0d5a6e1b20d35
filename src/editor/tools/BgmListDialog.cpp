/*
 * Lists the music that the user has and makes the tapped piece the editor's. Opening fills the
 * rows if there are none and then marks the current piece; a tap saves the choice, plays it and
 * moves the mark. The id kept beside each row is what the mark is matched by.
 */
#include "src/editor/tools/BgmListDialog.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/app/VekApp.h"
#include "src/content/MDataMgr.h"
#include "src/content/UtilLoader.h"
#include "src/core/AppSettingData.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/ItemParam.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/ui/SoundManager.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(BgmListDialog)

void BgmListDialog::OpenDialog() {
  Show();
  // Rows are made once and then kept; while there are none, each opening tries again.
  if (_rows.empty()) Fill();
  ShowPlaying();
}

void BgmListDialog::Fill() {
  _row->SetActive(false);
  const auto* items = UserData::Instance().IDataMgr().IItemMgr().inventory_item.GetItemList(ItemType::Bgm);
  if (items == nullptr) return;
  for (const auto& item : *items) {
    // The inventory may hold an entry with a count of 0, which gets no row.
    if (item->num <= 0) continue;
    SceneObject& row = _row->Copy(_row->Parent());
    row.SetActive(true);
    const int id = item->item_id;
    MDataMgr::Instance().SetTextItemName(row.Find("Text")->Get<RichText>(), ItemType::Bgm, id, 0, 0);
    // The rows stay: an icon comes also when the dialog has closed before it.
    CoroutineHandler::StartStaticCoroutine(
        Util::SetItemSmallIconImageAssetBundle(row.Find("Icon")->Get<Image>(), ItemType::Bgm, id));
    Util::SetButtonAct(row.Get<Button>(), [this, id] { Choose(id); });
    _rows.emplace_back(id, row);
  }
}

void BgmListDialog::Choose(int sound_id) {
  const VekApp& app = VekApp::Instance();
  AppSettingData& setting = app.GetAppSettingData();
  setting.edit_bgm_id = sound_id;
  setting.Save();
  // Without a sound manager the choice is still saved and marked.
  if (app.Sound()) app.Sound()->PlayLoadBGM(sound_id);
  ShowPlaying();
}

void BgmListDialog::ShowPlaying() {
  // The mark follows what SoundManager names as the editor's music, so opening and choosing share
  // one source.
  const int playing = SoundManager::GetEditBgmId();
  for (const auto& [id, row] : _rows) row->Find("Playing")->SetActive(id == playing);
}

}  // namespace tovrik
