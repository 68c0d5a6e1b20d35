/*
 * Finds the furnishings that fit a room and a place in it, then thins them out to the ones whose
 * parameter text holds every given name.
 */
#include "src/content/GalleryTables.h"

#include "src/content/MTableRows.h"

#include <boost/algorithm/string.hpp>

namespace tovrik {

TABLE_ROWS(MGalleryBaseModel)
TABLE_ROWS(MGalleryObjModel)
TABLE_ROWS(MGalleryViewCameraModel)

void MGalleryObjModel::Setup() {
  // IsInfoParam compares whole names, so "a, b" has to become "a,b" for b to be found.
  std::erase(info_param_str, ' ');
}

bool MGalleryObjModel::IsInfoParam(const std::vector<std::string>& names) const {
  std::vector<std::string> own;
  boost::split(own, info_param_str, boost::is_any_of(",|"));
  // Splitting an empty text gives one empty piece; it is skipped so that an empty name never
  // matches.
  return std::ranges::any_of(
      own, [&](const std::string& name) { return !name.empty() && std::ranges::count(names, name) > 0; });
}

MGalleryObjModelMgr::List MGalleryObjModelMgr::FindByGalleryBaseId(int gallery_base_id,
                                                                   GalleryParam::GalleryObjType type,
                                                                   int type_no) const {
  // The third object place is SetObj1 with type_no 3: 10 + 3 - 1 = 12.
  const int place = static_cast<int>(type) + type_no - 1;
  return FindAllWhere([&](const Row& row) {
    return (gallery_base_id == 0 || row.gallery_base_id == gallery_base_id) &&
           (type == GalleryParam::GalleryObjType::None || static_cast<int>(row.gallery_obj_type) == place);
  });
}

MGalleryObjModelMgr::List MGalleryObjModelMgr::GetDataList_byInfoParamIsAllMatch(
    int gallery_base_id, GalleryParam::GalleryObjType type, int type_no,
    const std::vector<std::string>& names) const {
  List found = FindByGalleryBaseId(gallery_base_id, type, type_no);
  // With no names given, the whole list stays.
  std::erase_if(found, [&](const RowPtr& row) {
    return !std::ranges::all_of(names, [&](const std::string& name) { return row->IsInfoParam({name}); });
  });
  return found;
}

}  // namespace tovrik
