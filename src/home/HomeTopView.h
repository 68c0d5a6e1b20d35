// The top of the home page: what is new, as a column of tiles.
#pragma once

#include "src/core/Common.h"
#include "src/core/Host.h"
#include "src/net/WebApi_Home.h"
#include "src/social/AppSNSResourceManager.h"

namespace tovrik {

class HomeBannerView;
class HomeTopObject;

// Fetches anew when something has changed, or after a minute; else it shows again what it has.
class HomeTopView : public Component {
 public:
  using Reply = WebApi_HomeTop2::Response;
  using Post = std::shared_ptr<AppSNS::AppSNSData>;
  using Entry = std::shared_ptr<AppSNS::ContestData>;

  class IHomeTopView {
   public:
    virtual ~IHomeTopView() = default;
    virtual void OnCallbackGetData(const Reply& reply) = 0;
    virtual void OnClickSNSData(const Post& post) = 0;
    virtual void OnClickContestData(int contest_id, const Entry& entry) = 0;
    virtual void ShowUserPage(int user_id, const std::string& user_name) = 0;
    virtual void ChangeMode(int mode, int category) = 0;  // to a tab, and what of it
  };

  void Init(Host<IHomeTopView> host, AppSNS::AppSNSResourceManager& media);
  void Show();
  void SetUpdateFlag() { IsUpdateData = true; }
  void Refresh();
  void StartGetHomeData();
  void UpdateObject();                             // pictures have come, or somebody was blocked
  void UpdateAfterAction(const Post& post) const;  // marked as nice, or no longer
  // The next notice to this user that wasn't shown in this run; as soon as there is one to be known of.
  void ShowIndivisualNotice();
  Ref<SceneObject> GetSnsTabBannerObj() const;  // none without banners

  // ---- For the tiles ----
  IHomeTopView& Page() const { return *_interfaceObject.operator->(); }
  AppSNS::AppSNSResourceManager& Media() const { return *_appSNSResourceManager; }

  bool IsUpdateData = true;
  bool IsSetupEnd = false;  // there was something to see
  Ref<SceneObject> _contentObject;
  Ref<SceneObject> _loadingObject;

  // ---- No screen calls these ----
  void Hide() { Owner().SetActive(false); }

 private:
  Task FetchAndBuild();
  Task FetchData();
  void RequestPictures();
  void ResetObject();
  template <class Tile>
  Tile& AddTile(const char* template_path);
  void AddTiles();
  bool OpenNotice(const IndividualNotice::IndividualNoticeData& notice);
  void OnNoticeAction(const std::string& json, bool is_flexible);

  // Of this run, whatever page was left since.
  inline static std::vector<int> AlreadyShowNoticeIdList;

  Host<IHomeTopView> _interfaceObject;
  AppSNS::AppSNSResourceManager* _appSNSResourceManager = nullptr;
  JapanTime _lastDataRequestDateTime;  // knows no summer time
  std::shared_ptr<const Reply> _response;
  std::vector<Ref<HomeTopObject>> _homeTopObjectList;
  Ref<HomeBannerView> _banners;
  bool _isShowIndividualNotice = false;
  TaskHandle _getting;

  ENGINE_DESCRIBE(HomeTopView, Component, _contentObject, _loadingObject)
};

}  // namespace tovrik
