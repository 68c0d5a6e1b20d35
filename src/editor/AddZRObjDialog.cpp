/*
 * Lets the user pick a package to add to a diorama, from rows built for the tab that is open.
 * Startup fills the list, Choose then opens the sheet and waits for a pick or a dismissal, and
 * Clear lets go of the list and the diorama.
 */
#include "src/editor/AddZRObjDialog.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Text.h"
#include "src/content/FigureTables.h"
#include "src/core/Localization.h"
#include "src/figure/ZRDiorama.h"
#include "src/net/InventoryItem.h"

namespace tovrik {

ENGINE_COMPONENT(AddZRObjDialog)

void AddZRObjDialog::Startup(ZRPackage::ZR_TYPE type, std::shared_ptr<const ZRDiorama> diorama,
                             PickCheck is_cost_fine) {
  const bool is_figure = type == ZRPackage::ZR_TYPE::ZR;
  GetTextData(is_figure ? "フィギュア選択" : "ジオラマパーツ選択")->Apply_ToUI(_title_text);
  _zr_diorama = std::move(diorama);
  Owner().SetActive(true);
  // Another tab means other packages, so the rows are built anew.
  _series_tabs->Startup(type, [this] {
    _scroller->SetScrollerData(CreateAddZRObjScrollerDataList());
    _scroller->ChangeScrollerData(true, Scroller::SCROLL_MODE::vertical);
  });
  _scroller->_item_listener = [this, is_cost_fine = std::move(is_cost_fine)](const Scroller::Row& row) {
    const auto& picked = static_cast<const AddZRObjScrollerData&>(*row);
    // What costs too much is not picked, and the sheet stays open.
    if (!is_cost_fine(picked.cost)) return;
    _select_zr_obj_name = picked.name;
    End();
  };
  _scroller->Startup(Scroller::SCROLL_MODE::vertical, CreateAddZRObjScrollerDataList());
}

TaskOf<std::string> AddZRObjDialog::Choose() {
  // Otherwise a dismissed sheet would return the pick of the time before.
  _select_zr_obj_name.clear();
  co_await Open();
  co_await Until{[this] { return IsEnd(); }};
  const std::string chosen = _select_zr_obj_name;
  co_await Close();
  co_return chosen;
}

void AddZRObjDialog::Clear() {
  _scroller->Destroy();
  _series_tabs->Clear();
  _zr_diorama.reset();
}

// Needs the diorama and the tabs, so it works between Startup and Clear. The counts are those of
// the moment the rows are built.
Scroller::Rows AddZRObjDialog::CreateAddZRObjScrollerDataList() const {
  const auto rows = std::make_shared<std::vector<Scroller::Row>>();
  for (const auto& package : _series_tabs->GetPackageList()) {
    const auto row = std::make_shared<AddZRObjScrollerData>();
    row->SetPackage(*package);
    row->possession_count = InventoryItem::OfUser().GetHaveItemNum(package->zr_type, package->id);
    row->usage_count = _zr_diorama->GetZRObjCount_forZRPackageId(package->id);
    rows->push_back(row);
  }
  return rows;
}

}  // namespace tovrik
