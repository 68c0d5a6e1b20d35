// Keeps the user's works on this device as the server has them.
#pragma once

#include "src/core/Basics.h"
#include "src/core/Singleton.h"

#include <boost/describe.hpp>

namespace tovrik {

// What the server said last of each kind of work: it stands for all that there is of it.
struct UserEditDataCheckHashData {
  std::string diorama_hash_val;
  std::string pose_hash_val;
  std::string gallery_hash_val;
  BOOST_DESCRIBE_CLASS(UserEditDataCheckHashData, (), (diorama_hash_val, pose_hash_val, gallery_hash_val), (),
                       ())
};

class WorkSync;

class ZRDataServerService : public Singleton<ZRDataServerService> {
 public:
  static constexpr const char* FILE_NAME = "UserEditDataCheckHashData.dat";

  ZRDataServerService() { Load(); }
  void Load();
  static std::vector<WorkSync*> GetKinds();

  // Fetches what another device has changed, and sends what the server hasn't got. The user is told of works
  // that are not where they were.
  Task DifferencialCheckAndDownload();
  static Task TellOfMovedWorks();

  void SetHash(std::string UserEditDataCheckHashData::*kind, const std::string& hash);

  UserEditDataCheckHashData _user_edit_data_check_hash_data;

  // ---- No screen calls these ----
  // Replies without one leave it as it was.
  void SetHashForDiorama(const std::string& hash) {
    SetHash(&UserEditDataCheckHashData::diorama_hash_val, hash);
  }
  void SetHashForPose(const std::string& hash) { SetHash(&UserEditDataCheckHashData::pose_hash_val, hash); }
  void SetHashForGallery(const std::string& hash) {
    SetHash(&UserEditDataCheckHashData::gallery_hash_val, hash);
  }

 private:
  static Task Tell(const char* title, const char* text, std::vector<std::string> names);
  void Save() const;
};

}  // namespace tovrik
