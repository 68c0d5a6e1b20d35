/*
 * Shows the world chosen for a figure and lets the user change it. SetData collects the worlds
 * that fit the figure's package, restores the stored choice and fills the dialog. Its OK button
 * leads to ChangeWorld, which warns when a decorated photo is at stake, stores the new world and
 * then tells the owner. The current world is kept in UserData, which other code such as the series
 * tabs reads, and the choice is stored per user and package.
 */
#include "src/editor/WorldInfo.h"

#include "engine/core/Answer.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "platform/Preferences.h"
#include "src/content/FigureTables.h"
#include "src/content/ItemTables.h"
#include "src/content/MDataMgr.h"
#include "src/content/TextTables.h"
#include "src/content/UtilLoader.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/ItemParam.h"
#include "src/core/Localization.h"
#include "src/core/util/UtilText.h"
#include "src/editor/PhotoDecorationPanel.h"
#include "src/figure/ZRObj.h"
#include "src/net/InventoryItem.h"
#include "src/net/UserData.h"
#include "src/ui/ShowViews.h"
#include "src/ui/SimpleDialog.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(FigureWorldSelectItem)
ENGINE_COMPONENT(FigureWorldSelectDialog)
ENGINE_COMPONENT(WorldInfo)

namespace {

// Of a row that may show another world by then.
Task ShowIcon(Ref<FigureWorldSelectItem> item, int world_id) {
  const std::shared_ptr<Sprite> sprite = co_await Util::LoadWorldIconPack_ABFile_Async(world_id);
  if (!item || item->GetWorldModel()->world_id != world_id) co_return;
  item->_world_icon->SetSprite(sprite);
  // Without an icon the image is made transparent, or it would show as a plain white area.
  item->_world_icon->SetColor(sprite ? Color{1, 1, 1, 1} : Color{0, 0, 0, 0});
}

}  // namespace

// ---- The list of worlds -----------------------------------------------------------------------

void FigureWorldSelectItem::SetData(const WorldRow& world, Action on_select) {
  _m_world_model = world;
  // Hidden until its own icon has loaded, so a reused row doesn't show the icon of its former
  // world.
  _world_icon->SetColor({0, 0, 0, 0});
  CoroutineHandler::StartStaticCoroutine(ShowIcon(*this, world->world_id));
  MDataMgr::Instance().SetWorldName(_world_name_text, world->world_id);
  _stamp_num_text->SetText(Util::WithSeparators(GetHaveItemNum()));
  Util::SetButtonAct(_button, std::move(on_select));
}

int FigureWorldSelectItem::GetHaveItemNum() const {
  const auto* items = InventoryItem::OfUser().GetItemList(ItemType::Stamp);
  if (items == nullptr) return 0;
  return static_cast<int>(std::ranges::count_if(*items, [this](const auto& item) {
    const auto stamp = MDataMgr::Instance().GetMStampModelMgr().Find(item->item_id);
    // Counts different stamps, not pieces: three of one stamp and one of another give 2. Entries
    // with none left, and stamps missing from the master data, don't count.
    return item->num > 0 && stamp && _m_world_model->Contains(stamp->title_id, true);
  }));
}

void FigureWorldSelectDialog::SetData(const std::vector<WorldRow>& worlds) {
  // One view per world, in the same order, so the index serves both lists below.
  ShowViews(_item_list, worlds.size(), *_item_base);
  for (size_t i = 0; i < worlds.size(); ++i)
    _item_list[i]->SetData(worlds[i], [this, id = worlds[i]->world_id] { Select(id); });
}

void FigureWorldSelectDialog::Open(int now_world_id, std::function<void(int world_id)> on_decide) {
  // This mark shows the world in use and stays put while the dialog is open; Select moves only the
  // other one.
  for (const Ref<FigureWorldSelectItem>& item : _item_list)
    item->_now_world_obj->SetActive(item->GetWorldModel()->world_id == now_world_id);
  Select(now_world_id);
  // The selection is read when the button is pressed, so later taps on rows count. The dialog
  // doesn't close itself here; that is left to on_decide.
  Util::SetButtonAct(_ok_button, [this, on_decide = std::move(on_decide)] { on_decide(_select_world_id); });
  Show();
}

void FigureWorldSelectDialog::Select(int world_id) {
  _select_world_id = world_id;
  for (const Ref<FigureWorldSelectItem>& item : _item_list)
    item->_select_obj->SetActive(item->GetWorldModel()->world_id == world_id);
}

// ---- The figure's world -----------------------------------------------------------------------

void WorldInfo::SetData(const ZRObj& figure, Action on_world_selected) {
  // Taken over even when the package is the same and the rest is skipped, so the newest callback
  // is the one that runs.
  _on_world_selected = std::move(on_world_selected);
  if (!figure._m_zr_package || _package_id == figure._m_zr_package->id) return;
  _package_id = figure._m_zr_package->id;
  const std::vector<WorldRow> worlds = CreateWorldList(*figure._m_zr_package);
  // A figure without worlds hides the whole area, and the world set before stays in UserData.
  Owner().SetActive(!worlds.empty());
  if (worlds.empty()) return;
  // Without a stored choice the first world in sort order is used.
  UpdateUI(platform::Preferences::GetInt(GetPackageWorldKey(_package_id), worlds.front()->world_id));
  _figure_world_select_dialog->SetData(worlds);
  Util::SetButtonAct(_world_select_button, [this] {
    _figure_world_select_dialog->Open(UserData::Instance()._select_world_id, [this](int world_id) {
      // While a change still waits for the user's answer, another press of OK is ignored.
      if (!_change.IsRunning()) _change = StartTask(ChangeWorld(world_id));
    });
  });
}

std::vector<WorldRow> WorldInfo::CreateWorldList(const MZRPackageModel& package) {
  const MDataMgr& master = MDataMgr::Instance();
  const auto found = master.GetMWorldModelMgr().FindFromTitleId(package.title_id, true);
  std::vector<WorldRow> worlds(found.begin(), found.end());
  const auto exclusion = master.GetMWorldExclusionModelMgr().Find(
      MDataMgr::GetItemTypeForZRType(static_cast<int>(package.zr_type)), package.id);
  // Worlds that the master data excludes for this very package are taken out, though its title
  // belongs to them.
  if (exclusion)
    std::erase_if(worlds, [&exclusion](const WorldRow& world) {
      return std::ranges::count(exclusion->GetWorldIdList(), world->world_id) > 0;
    });
  // The id settles equal sort orders, so the sequence is the same each time: orders and ids (2,
  // 5), (1, 9), (1, 3) become worlds 3, 9, 5.
  std::ranges::sort(worlds, {},
                    [](const WorldRow& world) { return std::pair(world->sort_order, world->world_id); });
  return worlds;
}

std::string WorldInfo::GetPackageWorldKey(int package_id) {
  // User 7 and package 42 give "figure_world_id_7_42", so users on one device don't share their
  // choices.
  return "figure_world_id_" + std::to_string(UserData::Instance()._user_data.user_id) + "_" +
         std::to_string(package_id);
}

void WorldInfo::UpdateUI(int world_id) {
  UserData::Instance()._select_world_id = world_id;
  MDataMgr::Instance().SetWorldName(_world_name_text, world_id);
}

// Sets and stores a world without a question and without the callback. One that isn't among the
// figure's worlds is ignored, and the present one stays.
void WorldInfo::RestoreWorld(const ZRObj& figure, int world_id) {
  if (!figure._m_zr_package) return;
  const std::vector<WorldRow> worlds = CreateWorldList(*figure._m_zr_package);
  if (std::ranges::count(worlds, world_id, &MWorldModel::world_id) == 0) return;
  UpdateUI(world_id);
  platform::Preferences::SetInt(GetPackageWorldKey(figure._m_zr_package->id), world_id);
}

// What decorates the photo belongs to the old world: it goes, but may be kept as a template first.
Task WorldInfo::ChangeWorld(int world_id) {
  // Compared before UpdateUI overwrites the current world.
  const bool is_other = world_id != UserData::Instance()._select_world_id;
  if (is_other && _photo_decoration_panel->IsDecorated()) {
    enum class Choice { Discard, Save, Stay };
    const Answer<Choice> choice;
    _world_change_warning->OpenDialog(GetTextData("確認"), GetTextData("figure_world_change_warning"),
                                      choice.Gives(Choice::Discard), choice.Gives(Choice::Save),
                                      choice.Gives(Choice::Stay));
    _world_change_warning->ChangeCancelButtonText(GetTextData("保存しない"));
    _world_change_warning->ChangeOkButtonText(GetTextData("保存する"));
    _world_change_warning->ChangeCloseButtonText(GetTextData("やめる"));
    co_await choice;
    // Staying leaves the list of worlds open, with nothing changed.
    if (*choice == Choice::Stay) co_return;
    _figure_world_select_dialog->Close();
    // Waits until saving is through, so the template is made from the decoration as it was in the
    // old world.
    if (*choice == Choice::Save) co_await _photo_decoration_panel->StartSavePhotoDecorationDataCoroutine();
    // Logged before the callback below can replace the decoration, so that undo can bring it back.
    _photo_decoration_panel->AddBackupZRPhotoDecorationLog();
  } else {
    _figure_world_select_dialog->Close();
  }
  // Choosing the present world again only closes the dialog.
  if (!is_other) co_return;
  platform::Preferences::SetInt(GetPackageWorldKey(_package_id), world_id);
  // UserData has the new world before the callback runs, so whatever the callback rebuilds can
  // read it there.
  UpdateUI(world_id);
  Run(_on_world_selected);
}

}  // namespace tovrik
