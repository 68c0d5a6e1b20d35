// The presentation of a draw, from the gate to the last item.
#pragma once

#include "src/core/Common.h"
#include "src/economy/LotraApi.h"

namespace tovrik {

class LotraPage;

// Tells the page once when it's over: LotraPage::OnLotraAnimationEnd. It is shown, started and hidden by the
// page.
class LotraAnimation3View : public Component {
 public:
  void SetData(std::shared_ptr<const ResponseLotraResultModel> reply);
  void Show() { Owner().SetActive(true); }
  void Hide() { Owner().SetActive(false); }
  void StartAnimation();

  Ref<LotraPage> _lotra_page;

 private:
  Task End();

  std::shared_ptr<const ResponseLotraResultModel> _lotra_result;

  ENGINE_DESCRIBE(LotraAnimation3View, Component, _lotra_page)
};

}  // namespace tovrik
