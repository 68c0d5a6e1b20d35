/*
 * Two fixed mappings without state: from a package's kind to the item type under which it is
 * owned, and from an item type to a Japanese name that doesn't follow the app's language.
 */
#include "src/core/ItemParam.h"

namespace tovrik {

ItemType::Type ItemParam::OfPackage(ZR_TYPE type) {
  switch (type) {
    case ZR_TYPE::BG:
      return ItemType::Diorama;
    case ZR_TYPE::OBJ:
      return ItemType::DioramaParts;
    // ZR and NONE both end here, and so would a kind added to ZR_TYPE without a case of its own.
    default:
      return ItemType::Figure;
  }
}

// Takes a plain int, so a number that is no item type is allowed; it gives an empty string.
std::string ItemParam::GetItemTypeName(int item_type) {
  switch (item_type) {
    case ItemType::Figure:
      return "フィギュア";
    case ItemType::FigurePose:
      return "フィギュアポーズ";
    case ItemType::FigureParts:
      return "付属パーツ";
    case ItemType::Diorama:
      return "ジオラマ";
    case ItemType::DioramaParts:
      return "ジオラマパーツ";
    case ItemType::Stamp:
      return "スタンプ";
    case ItemType::PhotoEffect:
      return "写真効果";
    case ItemType::Ticket:
      return "チケット";
    case ItemType::Honor:
      return "称号";
    case ItemType::Bgm:
      return "BGM";
    case ItemType::Se:
      return "SE";
    case ItemType::Voice:
      return "VOICE";
    case ItemType::GalleryBase:
      return "ギャラリーベース";
    case ItemType::GalleryObj:
      return "ギャラリーオブジェクト";
    case ItemType::ReleaseKey:
      return "解放キー";
    case ItemType::Stone:
      return "ヴェルモアストーン";
    case ItemType::Point:
      return "ポイント";
    case ItemType::Pass:
      return "パス";
    case ItemType::DbgFigureAll:
      return "フィギュア関連(本体,ポーズ,パーツ)";
    case ItemType::DbgItemAll:
      return "アイテムALL";
    default:
      return "";
  }
}

}  // namespace tovrik
