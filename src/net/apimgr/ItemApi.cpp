#include "src/net/apimgr/ItemApi.h"

namespace tovrik {

void ApiItemMgr::Load() {
  ApiMgrOf::Load();
  _item_data_dic.clear();
  for (const ResponseItemData& item : List(&ResponseItemModel::item_data))
    _item_data_dic[item.item_type].push_back(item);
}

}  // namespace tovrik
