// Tells that something was deleted.
#pragma once

#include "src/core/Common.h"
#include "src/core/Host.h"
#include "src/core/util/JapanTime.h"

namespace engine {
class Button;
}

namespace tovrik::AppSNS {

class DeleteDoneObject : public Component {
 public:
  class IDeleteDoneObject {
   public:
    virtual ~IDeleteDoneObject() = default;
    virtual void Close() = 0;
  };

  void Init(Host<IDeleteDoneObject> host);
  void Show();
  void Hide() { Owner().SetActive(false); }
  void OnFrame() override;

  Ref<Button> _maskButton;
  Ref<Button> _closeButton;
  float _waitTime = -1;  // in seconds, until it goes by itself; 0 or less: never

 private:
  void Close();

  Host<IDeleteDoneObject> _interfaceObject;
  JapanTime _dateTime;  // when it was shown; it knows no summer time

  ENGINE_DESCRIBE(DeleteDoneObject, Component, _maskButton, _closeButton, _waitTime)
};

}  // namespace tovrik::AppSNS
