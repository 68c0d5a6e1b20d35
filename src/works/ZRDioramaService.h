// The server's copy of the user's saved dioramas.
#pragma once

#include "src/core/Singleton.h"
#include "src/figure/ZRDiorama.h"
#include "src/net/WebApi_UserContent.h"

namespace tovrik {

// Whoever saves or deletes a slot changes its files first.
class ZRDioramaService : public Singleton<ZRDioramaService> {
 public:
  using ServerDataList = std::vector<WebApi_ZRDioramaLoad::ZRDioramaServerLoadData>;

  Task Upload(ZRDiorama::ModelPtr model);
  Task Delete(int slot_num);

  Task DifferencialCheckAndDownload();
  // Makes all slots what the list has; one whose record is damaged stays. False when the device has no room.
  TaskOf<bool> UpdateLocalData(ServerDataList list);
};

}  // namespace tovrik
