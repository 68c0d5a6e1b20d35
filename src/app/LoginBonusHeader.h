// What a login bonus is called, with its picture, and until when it lasts.
#pragma once

#include "src/core/Common.h"

namespace engine {
class Image;
class RichText;
}  // namespace engine

namespace tovrik {

struct MLoginBonusModel;

class LoginBonusHeader : public Component {
 public:
  void SetData(const MLoginBonusModel& login_bonus, const std::string& end_date, bool tells_of_no_limit);

  Ref<Image> _logo_image;
  Ref<Image> _logo_back_image;
  Ref<RichText> _title_text;
  Ref<RichText> _end_time_text;

 private:
  ENGINE_DESCRIBE(LoginBonusHeader, Component, _logo_image, _logo_back_image, _title_text, _end_time_text)
};

}  // namespace tovrik
