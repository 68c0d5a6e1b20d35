// The feed: what a search in the social network gives, posts or entries of a contest, as a list or in two
// columns.
#pragma once

#include "platform/DeviceClock.h"
#include "src/core/Host.h"
#include "src/net/WebApi_AppSNS.h"
#include "src/social/AppSNSResourceManager.h"
#include "src/social/SearchInfo.h"
#include "src/ui/CustomScroll.h"

#include <map>

namespace tovrik::AppSNS {

// Fetches page by page, drops what blocked users have posted, and tells its host of all that the user taps.
//
//   _feed->Init(*this, _media);   // the host's; it calls UpdateList when pictures have come
//   _feed->Search({.SearchType = SearchType::Keyword, .Keyword = "cat"});
class AppSNSView : public Component, public CustomScroll::ICustomScroll {
 public:
  static constexpr int MultiModeListColumnNum = 2;
  using Work = std::shared_ptr<AppSNSDataSuperClass>;  // an AppSNSData, or a ContestData
  using Reply = WebApi_AppSNSGetData::Response;

  class IAppSNSView {
   public:
    virtual ~IAppSNSView() = default;
    virtual void OnCallbackRevoke() = 0;  // the marked posts are withdrawn
    // With what the reply says of the user who was searched for; before the list shows its posts.
    virtual void OnCallbackGetData(SearchType type, const Reply& reply) = 0;
    virtual void OnCallbackSelectAppSNSData(bool is_revoke_mode, const Work& work) = 0;
    virtual void OnCallbackSelectUser(int user_id, const std::string& user_name) = 0;
    virtual void OnCallbackEndGetSNSData() = 0;  // the list shows them
    virtual void OnCallbackAction(
        const std::shared_ptr<AppSNSData>& post) = 0;  // marked as nice, or no longer
  };

  // The manager must outlive the view.
  void Init(Host<IAppSNSView> host, AppSNSResourceManager& media);
  void UpdateFrame() { UpdateList(); }
  void UpdateList() { _customScroll->UpdateList(); }
  // After its room has changed.
  void Layout() { _customScroll->Relocate(); }

  // Always from the first page.
  void Search(SearchInfo query);
  void ReSearch();
  // After the user has blocked somebody.
  void BlockRefresh();
  void EnableMultiColnumMode(bool is_on);
  // Shown instead of the list's own when there are no posts.
  void SetNoneObject(Ref<SceneObject> object) { _noneObject = object; }

  // ---- Withdrawing own posts: taps mark them ----
  void EnableRevokeMode(bool is_on);
  bool IsExistRevokeSelect() const { return !SelectedIds().empty(); }
  void RevokeSelectedData();  // asks first

  std::unique_ptr<CustomScroll::ListElementObject> CreateListElementClass() override;
  void OnContentsHead() override;
  void OnContentsEnd() override;

  Ref<CustomScroll> _customScroll;
  Ref<SceneObject> _appSNSListObject;         // a cell
  Ref<SceneObject> _contestResultListObject;  // a row with rank and user
  Ref<SceneObject> _loadingObject;

  // ---- No screen calls these ----
  void Show() { Owner().SetActive(true); }
  void Hide() { Owner().SetActive(false); }
  bool IsMultiColumnMode() const { return _isListMultiColumn; }
  bool IsRevokeMode() const { return _isRemoveMode; }

 private:
  struct SNSScrollData;  // a row; these stand in AppSNSViewElements.h
  class ListElement;
  class AppSNSListElement;
  class ContestResultListElement;

  // ---- Pages ----
  void StartGetSNSData(const SearchInfo& query, bool is_next, bool is_up_scroll);
  void StartList();
  void ForgetRows();
  static Task WebAPIGetData(Ref<AppSNSView> view, int search_number, std::string cursor, bool is_up_scroll);
  void OnReply(bool is_up_scroll, const Reply& reply);
  void AddWork(const Work& work);

  // ---- The list ----
  void SetScrollList();
  Ref<SceneObject> ElementTemplate() const;
  void CreateElements();
  void OnClick(SNSScrollData& row);
  void OnAction(const SNSScrollData& row);
  void OnSelectUserIcon(const AppSNSDataSuperClass& work);
  std::vector<int64_t> SelectedIds() const;

  Host<IAppSNSView> _interfaceObject;
  AppSNSResourceManager* _appSNSResourceManager = nullptr;
  Ref<SceneObject> _noneObject;

  SearchInfo _nowSearchInfo;
  std::string _searchParam;  // where the next page begins
  bool _isListEnd = false;
  int64_t _maxDataManId = 0;  // of all that came, also of blocked users
  int64_t _minDataManId = 0;
  int _searchNumber = 0;    // replies to earlier searches no longer count
  int _openRequestNum = 0;  // of this one
  std::optional<platform::DeviceClock::TimePoint> _dataRequestTime;  // when the head was last refreshed

  std::map<int64_t, std::shared_ptr<SNSScrollData>> _allDataDict;  // by man_id
  std::vector<int64_t> _dataKeyListForNoSort;                      // in order of arrival
  CustomScroll::Rows _sortedDataList = std::make_shared<CustomScroll::Rows::element_type>();
  bool _isListMultiColumn = false;
  bool _isRemoveMode = false;
  std::string _elementKind;  // what the list is made of now

  ENGINE_DESCRIBE(AppSNSView, Component, _customScroll, _appSNSListObject, _contestResultListObject,
                  _loadingObject)
};

}  // namespace tovrik::AppSNS
