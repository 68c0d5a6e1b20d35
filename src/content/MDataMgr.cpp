#include "src/content/MDataMgr.h"

#include "engine/text/Text.h"
#include "src/core/VekDbg.h"
#include "src/core/util/Util.h"

namespace tovrik {

std::string MStampModel::GetImagePath() const {
  return "stamp/" + Util::Digits(stamp_id, 6) + ".png";
}

std::string MProductLinkModelMgr::GetProductLinkURL_byItemData(int, int, int, int) const {
  return "";
}

std::shared_ptr<LocalizationTextData> MDataMgr::GetTextData(int) const {
  return nullptr;
}

std::string MDataMgr::GetTextString(int text_id) const {
  if (const auto text = GetTextData(text_id)) return text->text;
  VekDbg::LogError("指定文字なし GetTextString(" + std::to_string(text_id) + ")");
  return "";
}

void MDataMgr::SetText(Ref<RichText> label, int text_id) const {
  if (const auto text = GetTextData(text_id)) text->Apply_ToUI(label);
}

void MDataMgr::SetBrandName(Ref<RichText>, int) const {}
void MDataMgr::SetTitleName(Ref<RichText>, int) const {}

void MDataMgr::SetTextItemCodeName(Ref<RichText> label, const ItemCommonData&,
                                   bool is_hide_when_empty) const {
  if (!label) return;
  label->SetText("");
  label->Owner().SetActive(!is_hide_when_empty);
}

void MDataMgr::SetTextItemCodeName(Ref<RichText> label, int, int, int, int, bool is_hide_when_empty) const {
  SetTextItemCodeName(label, ItemCommonData(), is_hide_when_empty);
}

std::shared_ptr<ItemCommonData> MDataMgr::GetItemCommonData(int, int, int, int) const {
  return nullptr;
}

int MDataMgr::GetItemTypeForZRType(int package_type) {
  switch (package_type) {
    case 2:
      return 11;
    case 1:
      return 12;
    default:
      return 1;
  }
}

}  // namespace tovrik
