// What people are and do among each other: honors, levels, contests, reactions, and notices to them.
#pragma once

#include "src/content/MTable.h"
#include "src/core/util/JapanTime.h"
#include "src/net/NumberTextFormat.h"

namespace tovrik {

// A title that a user can wear.
struct MHonor : MModelBase {
  static constexpr bool HAS_UNIQUE_KEY = true;
  int honor_id = 0;
  int honor_text_id = 0;
  int description_text_id = 0;
  int sort = 0;
  JapanTime release_date;
  MODEL_FIELDS(MHonor, honor_id, honor_text_id, description_text_id, sort, release_date)
};

// Holds what was released when it was loaded, in the order of `sort`.
class MHonorHolder : public MHolder<MHonor, "m_honor", &MHonor::honor_id> {
 public:
  RowPtr GetMHonor(int honor_id) const { return Find(honor_id); }

  // ---- No screen calls these ----
  const List& GetAllDataList() const { return GetList(); }

 private:
  void Prepare(std::vector<MHonor>& rows) const override;
};

struct MIndividualNotice : MModelBase {
  static constexpr bool HAS_UNIQUE_KEY = true;
  enum NoticeTypeId { AppSNSWarning = 1, FlexibleNoticeTypeId = 999999 };

  int notice_type_id = 0;
  int displayed_type = 0;
  int title_text_id = 0;
  int description_text_id = 0;
  int button_text_id = 0;
  int button_color = 0;
  std::string param_json;
  int image_id = 0;  // -1: a notice of text only
  MODEL_FIELDS(MIndividualNotice, notice_type_id, displayed_type, title_text_id, description_text_id,
               button_text_id, button_color, param_json, image_id)
};

class MIndividualNoticeHolder
    : public MHolder<MIndividualNotice, "m_individual_notice", &MIndividualNotice::notice_type_id> {
 public:
  RowPtr GetMIndividualNotice(int notice_type_id) const { return Find(notice_type_id); }
};

struct MUserLvExp : MModelBase {
  static constexpr bool HAS_UNIQUE_KEY = true;
  int lv = 0;
  int exp = 0;  // from here on one has the level
  MODEL_FIELDS(MUserLvExp, lv, exp)
};

class MUserLvExpHolder : public MHolder<MUserLvExp, "m_user_lv_exp", &MUserLvExp::lv> {
 public:
  RowPtr GetMUserLvExp(int level) const { return Find(level); }
  RowPtr GetMUserLvExp_fromExp(int exp) const;
  // How much of a level is done, 0 to 1; all of the last one.
  float GetProgress(int level, int exp) const;
};

struct MContest : MModelBase {
  enum class LimitType : int32_t { Daily = 1, Contest = 2, NoLimit = 3 };

  int contest_id = 0;
  int title_id = 0;
  int thema_id = 0;
  int sub_thema_id = 0;
  std::string join_mission_cnt_id;
  std::string vote_mission_cnt_id;
  std::string last_reward_json;
  JapanTime yokoku_start_time;  // when it is announced
  JapanTime join_start_time;
  JapanTime join_end_time;
  JapanTime second_period_start_time;
  JapanTime second_period_end_time;
  JapanTime result_start_time;
  JapanTime result_end_time;
  LimitType limit_type{};
  int limit_count = 0;
  std::string top_image;
  int ticket_id = 0;
  int sort = 0;
  MODEL_FIELDS(MContest, contest_id, title_id, thema_id, sub_thema_id, join_mission_cnt_id,
               vote_mission_cnt_id, last_reward_json, yokoku_start_time, join_start_time, join_end_time,
               second_period_start_time, second_period_end_time, result_start_time, result_end_time,
               limit_type, limit_count, top_image, ticket_id, sort)

  // The contest that is on now; may be none.
  static std::shared_ptr<const MContest> GetSceneDefualtContestData();
};

class MContestHolder : public MHolder<MContest, "m_contest", &MContest::contest_id> {
 public:
  const List& GetAllDataList() const { return GetList(); }
  RowPtr GetData(int contest_id) const { return Find(contest_id); }
  RowPtr GetActiveData(const JapanTime& time) const;  // announced, and its results still shown

  // ---- No screen calls these ----
  List GetOpenContestList(const JapanTime& time) const;  // announced
  RowPtr GetLastData(const JapanTime& time) const;       // the last that is over
};

namespace AppSNS {

struct MReactionText : MModelBase {
  static constexpr bool HAS_UNIQUE_KEY = true;
  static constexpr int InvalidTextId = -1;
  int reaction_text_id = 0;
  int m_text_id = 0;
  MODEL_FIELDS(MReactionText, reaction_text_id, m_text_id)
};

struct MReactionIcon : MModelBase {
  static constexpr bool HAS_UNIQUE_KEY = true;
  static constexpr int InvalidIconId = -1;
  int reaction_icon_id = 0;
  std::string icon_name;
  MODEL_FIELDS(MReactionIcon, reaction_icon_id, icon_name)
};

}  // namespace AppSNS

// In the order of the texts' ids in the text table.
class MAppSNSReactionTextHolder : public MHolder<AppSNS::MReactionText, "m_app_sns_reaction_text",
                                                 &AppSNS::MReactionText::reaction_text_id> {
 public:
  RowPtr GetData(int reaction_text_id) const { return Find(reaction_text_id); }
  const List& GetAllDataList() const { return GetList(); }

 private:
  void Prepare(std::vector<AppSNS::MReactionText>& rows) const override;
};

// In the order of their ids.
class MAppSNSReactionIconHolder : public MHolder<AppSNS::MReactionIcon, "m_app_sns_reaction_icon",
                                                 &AppSNS::MReactionIcon::reaction_icon_id> {
 public:
  RowPtr GetData(int reaction_icon_id) const { return Find(reaction_icon_id); }
  const List& GetAllDataList() const { return GetList(); }

 private:
  void Prepare(std::vector<AppSNS::MReactionIcon>& rows) const override;
};

}  // namespace tovrik

template <>
struct engine::JsonFormat<tovrik::MContest::LimitType>
    : tovrik::NumberTextFormat<tovrik::MContest::LimitType> {};
