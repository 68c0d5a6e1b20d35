// The question before a user is blocked.
#pragma once

#include "src/core/Localization.h"
#include "src/ui/SimpleDialogWithCanvas.h"

namespace tovrik::AppSNS {

struct AppSNSBlockUtil {
  static void ShowConfirmDialogView(Action ok_callback) {
    SimpleDialogWithCanvas::CreateDeleteDialogWithCanvas().Show(
        GetTextData("AppSNS_ブロック_title"), GetTextData("AppSNS_ブロック_text"), std::move(ok_callback));
  }
};

}  // namespace tovrik::AppSNS
