// A label whose links can be tapped. No screen calls this.
#pragma once

#include "engine/ui/PointerEvents.h"
#include "engine/ui/Text.h"
#include "src/core/Common.h"

namespace tovrik {

class ClickableLinkText : public RichText, public PointerHandler {
 public:
  using OnClick = Event<const std::string&>;  // the link's id
  OnClick onClick;

  bool Handles(PointerEventKind kind) const override { return kind == PointerEventKind::Click; }
  void OnPointer(PointerEventKind kind, PointerEvent& event) override;

 private:
  ENGINE_DESCRIBE(ClickableLinkText, RichText)
};

}  // namespace tovrik
