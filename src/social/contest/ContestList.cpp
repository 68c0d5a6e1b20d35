/*
 * Shows the contests in a scroll list, grouped by phase under titles. Show starts ShowRows, which
 * asks the server only if the phases begun differ from those the rows were made for; SetRows then
 * sorts the contests into groups and works out the row heights. The scroll gets its row objects
 * from CreateListElementClass and binds them to changing rows, so binding has to reset what an
 * earlier row left. Banners load in tasks of their own after a row is bound.
 */
#include "src/social/contest/ContestList.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/content/MDataMgr.h"
#include "src/core/Localization.h"
#include "src/net/SendMessage.h"
#include "src/ui/UtilBinding.h"

namespace tovrik::AppSNS::Contest {

ENGINE_COMPONENT(ContestList)

namespace {

using Group = ContestList::ContestListStatus;

constexpr int ELEMENTS = 15;
constexpr int LAST_SHOWN_RANK = 20;

// The titles by group; SetRows also walks this to find groups without a contest. The order on
// screen comes from the enum, not from here.
constexpr std::pair<Group, const char*> GROUPS[] = {{Group::Yokoku, "予告"},
                                                    {Group::JoinPeriod, "募集中"},
                                                    {Group::VotePeriod, "投票期間中"},
                                                    {Group::Result, "結果発表"}};

// Seven phases fall into four groups: a contest between entries and votes still counts as
// JoinPeriod, and one waiting for its result as Result. Another status gives None, and SetRows
// leaves that contest out.
Group GroupOf(ContestStatus status) {
  switch (status) {
    case ContestStatus::Yokoku:
      return Group::Yokoku;
    case ContestStatus::JoinPeriod:
    case ContestStatus::BeforeVotePeriod:
      return Group::JoinPeriod;
    case ContestStatus::VotePeriod:
      return Group::VotePeriod;
    case ContestStatus::WaitingResult:
    case ContestStatus::ResultPeriod:
    case ContestStatus::EndResult:
      return Group::Result;
    default:
      return Group::None;
  }
}

}  // namespace

// ---- Rows -------------------------------------------------------------------------------------

struct ContestList::ContestListData : CustomScroll::ScrollData {
  // The height in units of the row's width, as SetRows works it out.
  float GetHeight() const override { return _aspect; }
  // Rows without a contest come last in their group.
  std::pair<Group, int> Place() const {
    return {_contestListStatus, _mContest ? _mContest->sort : std::numeric_limits<int>::max()};
  }

  MContestPtr _mContest;  // none: the group is empty
  ContestListStatus _contestListStatus = ContestListStatus::None;
  int _rank = -1;
  bool IsJoin = false;
  bool IsShowTitlePart = false;  // the first of its group
  float _titleShare = 0;         // of the row's height
  float _aspect = 0;
};

class ContestList::ListElementOwn : public CustomScroll::ListElementObject {
 public:
  explicit ListElementOwn(ContestList& list) : _contestList(list) {}
  void InitListSceneObject(SceneObject& element) override;
  void SetListElemData(const std::shared_ptr<CustomScroll::ScrollData>& data) override;

 private:
  void ShowContest();
  static Task LoadAndSetContestBanner(Ref<Image> image, int contest_id);

  ContestList& _contestList;
  Ref<SceneObject> _titlePartObject, _bannerPartObject;
  Ref<Text> _listTitleText;
  Ref<Image> _bannerImage;
  Ref<Text> _contestTitleText;
  Ref<SceneObject> _newObject, _joinObject, _rankObject, _noneObject;
  Ref<Text> _periodText, _rankText;
  std::shared_ptr<ContestListData> _contestListData;
  // The contest whose banner was last asked for. It stays when the object is bound to an empty
  // group, so coming back to the same contest loads nothing again.
  MContestPtr _bannerContest;
  TaskHandle _bannerTask;
};

void ContestList::ListElementOwn::InitListSceneObject(SceneObject& element) {
  element.SetActive(true);
  _titlePartObject = element.Find("_titlePart");
  _listTitleText = _titlePartObject->Find("_titleText")->Get<Text>();
  const Ref<SceneObject> banner = _bannerPartObject = element.Find("_bannerPart");
  const Ref<SceneObject> button = banner->Find("_bannerImage");
  _bannerImage = button->Find("Picture")->Get<Image>();
  _contestTitleText = banner->Find("About/_titleText")->Get<Text>();
  _newObject = banner->Find("_newObject");
  _joinObject = banner->Find("_joinObject");
  _rankObject = banner->Find("_rankObject");
  _rankText = _rankObject->Find("_rankText")->Get<Text>();
  _periodText = banner->Find("About/_periodText")->Get<Text>();
  _noneObject = banner->Find("_noneObject");
  // The tap reads the row bound at that moment, so the button is set up once although the object
  // goes from row to row. In an empty group the button is hidden, so no missing contest reaches
  // the host.
  Util::SetButtonAct(
      button->Get<Button>(), [this] { _contestList._interfaceObject->OnSelect(_contestListData->_mContest); },
      DEFAULT_SE::CANCEL);
}

void ContestList::ListElementOwn::SetListElemData(const std::shared_ptr<CustomScroll::ScrollData>& data) {
  _contestListData = std::static_pointer_cast<ContestListData>(data);
  const ContestListData& row = *_contestListData;
  _titlePartObject->SetActive(row.IsShowTitlePart);
  _listTitleText->SetText(
      GetTextData(
          std::ranges::find(GROUPS, row._contestListStatus, &std::pair<Group, const char*>::first)->second)
          ->text);
  _noneObject->SetActive(!row._mContest);
  // The title takes its share from the top and the banner the rest: with a share of 0.2 they meet
  // at 0.8 of the row's height, and with 0 the banner fills the row.
  _titlePartObject->Rect().SetAnchors({0, 1 - row._titleShare}, {1, 1});
  _bannerPartObject->Rect().SetAnchors({0, 0}, {1, 1 - row._titleShare});
  // Whatever an earlier row switched on goes off first; ShowContest switches on what this one
  // needs.
  for (const Ref<SceneObject>& object :
       {_newObject, _joinObject, _rankObject, Ref(_periodText->Owner()), Ref(_contestTitleText->Owner())})
    object->SetActive(false);
  _bannerImage->Owner().Parent()->SetActive(row._mContest != nullptr);
  if (row._mContest) ShowContest();
}

void ContestList::ListElementOwn::ShowContest() {
  const ContestListData& row = *_contestListData;
  const MContest& contest = *row._mContest;
  const MDataMgr& master = MDataMgr::Instance();
  // Each theme comes once in a round, a kind of contest several times.
  _contestTitleText->SetText(master.GetTextString(contest.thema_id));
  std::string about = master.GetTextString(contest.title_id);
  const auto add_end = [&about](const JapanTime& end) {
    about += " · " + DateText("contest_list_until_date_text", end);
  };
  switch (row._contestListStatus) {
    case Group::JoinPeriod:
      add_end(contest.join_end_time);
      // New as long as the page was last opened before entries began; for a user who never opened
      // it the time is earlier than that, so the mark shows.
      _newObject->SetActive(_contestList._interfaceObject->GetShowTime(contest.contest_id) <
                            contest.join_start_time);
      break;
    case Group::VotePeriod:
      add_end(contest.second_period_end_time);
      break;
    case Group::Result:
      _rankObject->SetActive(true);
      _rankText->SetText(row._rank > LAST_SHOWN_RANK ? GetTextData("ランキング外")->text
                                                     : RankText(row._rank));
      break;
    default:
      break;
  }
  _joinObject->SetActive(row.IsJoin && row._contestListStatus != Group::Result);

  _periodText->SetText(about);
  for (const Ref<Text>& text : {_contestTitleText, _periodText}) text->Owner().SetActive(true);

  // Rows are bound anew with each scroll.
  if (std::exchange(_bannerContest, row._mContest) == row._mContest) return;
  // Another contest's banner goes at once, and its task is stopped, or a slow load could still put
  // the old banner into this row.
  SetPicture(*_bannerImage, nullptr);
  _bannerTask.Stop();
  _bannerTask = _contestList.StartTask(LoadAndSetContestBanner(_bannerImage, contest.contest_id));
}

// Static and given a Ref and a number, as the row object may be gone when the banner arrives; the
// image is checked then.
Task ContestList::ListElementOwn::LoadAndSetContestBanner(Ref<Image> image, int contest_id) {
  const std::shared_ptr<Sprite> banner = co_await LoadBanner(contest_id);
  if (image) SetPicture(*image, banner);
}

// ---- The list ---------------------------------------------------------------------------------

void ContestList::Init(Host<IContestList> host) {
  _interfaceObject = host;
  _listObject->SetActive(false);
  _customScroll->Init(*this);
  Hide();
}

std::unique_ptr<CustomScroll::ListElementObject> ContestList::CreateListElementClass() {
  return std::make_unique<ListElementOwn>(*this);
}

void ContestList::Show() {
  Owner().SetActive(true);
  StartTask(ShowRows());
}

Task ContestList::ShowRows() {
  // Read before the request and stored after the reply, so a phase that begins in between makes
  // the next show ask again.
  const int begun_phases = BegunPhases();
  if (begun_phases != _begunPhases) {
    const auto reply = co_await SendMessage<WebApi_GetContestList>({});
    SetRows(reply);
    _begunPhases = begun_phases;
  }
  const CustomScroll::ScrollPosInfo place = _customScroll->GetScrollPos();  // who comes back goes on there
  _customScroll->Reset();
  _customScroll->AddElemObject(*_listObject, ELEMENTS);
  _customScroll->SetScrollPos(place);
  _customScroll->SetData(_contestListDataList);
  _customScroll->SetupEnd();
}

// An empty group has little to say.
float ContestList::BannerHeight(const ContestListData& row) const {
  const Ref<SceneObject> banner = _listObject->Find("_bannerPart");
  return (row._mContest ? banner : banner->Find("_noneObject"))->Rect().Height();
}

void ContestList::SetRows(const WebApi_GetContestList::Response& reply) {
  std::vector<std::shared_ptr<ContestListData>> rows;
  const auto add = [&rows](Group group) -> ContestListData& {
    rows.push_back(std::make_shared<ContestListData>());
    rows.back()->_contestListStatus = group;
    return *rows.back();
  };
  for (const auto& contest : reply.contest_status_list) {
    const Group group = GroupOf(static_cast<ContestStatus>(contest.status));
    if (group == Group::None) continue;
    ContestListData& row = add(group);
    row._mContest = MDataMgr::Instance().GetMContestHolder().GetData(contest.contest_id);
    row.IsJoin = contest.is_join;
    row._rank = contest.rank;
  }
  // A group without contests gets one empty row, so its title still shows.
  for (const auto& [group, title] : GROUPS)
    if (std::ranges::count(rows, group, &ContestListData::_contestListStatus) == 0) add(group);
  // Stable, so contests with the same sort number keep the server's order.
  std::ranges::stable_sort(rows, {}, &ContestListData::Place);

  const float width = _listObject->Rect().Width();
  const float title_height = _listObject->Find("_titlePart")->Rect().Height();
  Group last = Group::None;
  _contestListDataList->clear();
  for (const auto& row : rows) {
    // The variable last starts as None, which no row has, so the first row gets a title too.
    row->IsShowTitlePart = std::exchange(last, row->_contestListStatus) != row->_contestListStatus;
    // With a width of 600, a title of 60 and a banner of 240, the first row of a group gets a
    // height of 300, a share of 0.2 and an aspect of 0.5; the next one gets 240, 0 and 0.4.
    const float title = row->IsShowTitlePart ? title_height : 0, height = title + BannerHeight(*row);
    row->_titleShare = title / height;
    row->_aspect = height / width;
    _contestListDataList->push_back(row);
  }
}

}  // namespace tovrik::AppSNS::Contest
