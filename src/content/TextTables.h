// Names: all texts of the tables, and the works, makers and worlds that things belong to.
#pragma once

#include "src/content/MTable.h"
#include "src/core/Localization.h"
#include "src/core/ProjectDefine.h"

namespace tovrik {

struct MTextModel : LocalizationTableStringModel {
  int text_id = 0;
  int text_category = 0;
  BOOST_DESCRIBE_CLASS(MTextModel, (LocalizationTableStringModel), (text_id, text_category), (), ())
};

class MTextModelMgr : public MTable<MTextModel, "m_text", &MTextModel::text_id> {
 public:
  using TextData = std::shared_ptr<LocalizationTextData>;
  using ReplaceTextDelegate = std::function<std::string(const std::string&)>;

  TextData FindTextData(int text_id) const;  // in the present language
  // Nothing happens without a text. What the function makes of it stays in the record.
  void SetText(int text_id, Ref<RichText> label, const ReplaceTextDelegate& replace = {}) const;
  void SetText(const TextData& text, Ref<RichText> label, const ReplaceTextDelegate& replace = {}) const;

  // ---- No screen calls these ----
  // See LocalizationTextData::ReplaceWord_TimeStr.
  void SetText_TimeWordRep(int text_id, Ref<RichText> label, const std::string& time_stamp) const;
  const List& GetMTextList() const { return GetList(); }
};

struct MBrandModel : MModelBase {
  int brand_id = 0;
  int disp_name_id = 0;
  MODEL_FIELDS(MBrandModel, brand_id, disp_name_id)
};

struct MSeriesModel : MModelBase {
  int series_id = 0;
  int disp_name_id = 0;
  std::string release_date;
  MODEL_FIELDS(MSeriesModel, series_id, disp_name_id, release_date)
  bool IsReleased() const { return IsPast(release_date); }
};

// A work that figures come from.
struct MTitleModel : MModelBase {
  int title_id = 0;
  int disp_name_id = 0;
  std::string release_date;
  MODEL_FIELDS(MTitleModel, title_id, disp_name_id, release_date)
  bool IsReleased() const { return IsPast(release_date); }
};

// A table of names.
template <class Row, TableName NAME, auto KEY>
class MNameTable : public MTable<Row, NAME, KEY> {
 public:
  int FindDispNameId(int id) const {  // -1: none
    const auto row = this->Find(id);
    return row ? row->disp_name_id : -1;
  }
  // What is released.
  typename MTable<Row, NAME, KEY>::List GetAllData() const {
    return this->FindAllWhere([](const Row&) { return true; });
  }
};
class MBrandModelMgr : public MNameTable<MBrandModel, "m_brand", &MBrandModel::brand_id> {};
class MSeriesModelMgr : public MNameTable<MSeriesModel, "m_series", &MSeriesModel::series_id> {};
class MTitleModelMgr : public MNameTable<MTitleModel, "m_title", &MTitleModel::title_id> {};

// A choice of works. World 999 takes all, and a negative id, no world, stands for it.
struct MWorldModel : MModelBase {
  int world_id = 0;
  int disp_name_id = 0;
  int description_id = 0;
  int sort_order = 0;
  std::string entry_title_id_param;  // -1: every title
  std::string release_date;
  MODEL_FIELDS(MWorldModel, world_id, disp_name_id, description_id, sort_order, entry_title_id_param,
               release_date)

  void Setup();
  bool IsReleased() const { return IsPast(release_date); }
  const std::vector<int>& GetEntryTitleIdList() const { return _entry_title_id_list; }
  bool IsAllTitle() const { return _is_all_title; }
  // A world of every title has them only with `should_activate_debug_world`.
  bool Contains(int title_id, bool should_activate_debug_world) const;
  static int IdOrAll(int world_id) { return world_id < 0 ? ProjectDefine::DebugAllWorldId : world_id; }

  bool _is_all_title = false;
  std::vector<int> _entry_title_id_list;
};

class MWorldModelMgr : public MNameTable<MWorldModel, "m_world", &MWorldModel::world_id> {
 public:
  RowPtr Find(int world_id) const { return MTable::Find(MWorldModel::IdOrAll(world_id)); }
  List FindFromTitleId(int title_id, bool should_activate_debug_world) const;
};

// An item that some worlds don't have.
struct MWorldExclusionModel : MModelBase {
  int item_type = 0;
  int item_id = 0;
  int item_id_param1 = 0;
  int item_id_param2 = 0;
  std::string world_id_param;
  MODEL_FIELDS(MWorldExclusionModel, item_type, item_id, item_id_param1, item_id_param2, world_id_param)

  void Setup() { _world_id_list = SplitIds(world_id_param); }
  const std::vector<int>& GetWorldIdList() const { return _world_id_list; }

  std::vector<int> _world_id_list;
};

class MWorldExclusionModelMgr
    : public MTable<MWorldExclusionModel, "m_world_exclusion", &MWorldExclusionModel::item_id> {
 public:
  RowPtr Find(int item_type, int item_id) const;
  List FindFromWorldId(int world_id) const;

  // ---- No screen calls these ----
  const List& GetAllData() const { return GetList(); }
};

struct MCopyright : MModelBase {
  static constexpr bool HAS_UNIQUE_KEY = true;
  int copyright_id = 0;
  int copyright_text_id = 0;
  MODEL_FIELDS(MCopyright, copyright_id, copyright_text_id)
};

class MCopyrightModelMgr : public MTable<MCopyright, "m_copyright", &MCopyright::copyright_id> {};

// Collects the notices of what a picture shows.
class CopyrightBuilder {
 public:
  void AddCopyright(const std::string& text) { _list.push_back(text); }
  // A line each, in alphabetical order.
  std::string GetCopyrightText();

 private:
  std::vector<std::string> _list;
};

}  // namespace tovrik
