// The device's question whether to buy. It looks like no part of the app: only the device takes money.
#pragma once

#include "engine/core/Component.h"

#include <functional>

namespace engine {
class Button;
class RichText;
}  // namespace engine

namespace platform {

// In front of everything; "Device/PurchaseSheet" is its template. The back key is its own. It goes with its
// page: unless the user has said yes by then, that is a Cancel.
class PurchaseSheet : public engine::Component {
 public:
  enum class Answer { Buy, Later, Cancel };

  static PurchaseSheet& Open(const std::string& title, const std::string& price);
  // Once. After a yes the sheet stays and waits; after a no it's gone.
  std::function<void(Answer)> Answered;
  // The payment got no answer. What the user does then is a Cancel.
  void ShowProblem();
  void Close();

  void OnFrame() override;
  void OnDestroyed() override;

 private:
  void Give(Answer answer);
  void ShowOnly(const engine::Ref<engine::SceneObject>& part);
  void Place();

  engine::Ref<engine::SceneObject> _panel;
  engine::Ref<engine::RichText> _title;
  engine::Ref<engine::RichText> _price;
  engine::Ref<engine::SceneObject> _choices;
  engine::Ref<engine::SceneObject> _waiting;
  engine::Ref<engine::SceneObject> _problem;
  engine::Ref<engine::Button> _buy_button;
  engine::Ref<engine::Button> _later_button;
  engine::Ref<engine::Button> _cancel_button;
  engine::Ref<engine::Button> _mask_button;
  engine::Ref<engine::Button> _problem_button;
  float _shown = 0;  // how much of the panel has come up, from 0 to 1
  bool _is_leaving = false;

  ENGINE_DESCRIBE(PurchaseSheet, engine::Component, _panel, _title, _price, _choices, _waiting, _problem,
                  _buy_button, _later_button, _cancel_button, _mask_button, _problem_button)
};

}  // namespace platform
