// The earlier stamps, which lie on a picture by themselves. Today's are chosen from a table: IStamp.
// No screen calls this.
#pragma once

#include "src/core/Common.h"

namespace engine {
class Image;
}

namespace tovrik {

class ZRStamp {
 public:
  enum class STAMP_TYPE { FULL_STRETCH };
  BOOST_DESCRIBE_NESTED_ENUM(STAMP_TYPE, FULL_STRETCH)

  // As it is saved.
  struct MODEL {
    ZRStamp toZRStamp() const {
      return {._pos = pos, ._scale = scale, ._rot_z = rot_z};
    }  // without its image

    STAMP_TYPE stamp_type = STAMP_TYPE::FULL_STRETCH;
    Vec2 pos{0};
    Vec2 scale{0};
    std::string img;
    BOOST_DESCRIBE_CLASS(MODEL, (), (stamp_type, pos, scale, img), (), ())

    float rot_z = 0;  // not saved
  };

  STAMP_TYPE _stamp_type = STAMP_TYPE::FULL_STRETCH;
  Vec2 _pos{0};
  Vec2 _scale{0};
  float _rot_z = 0;
  Ref<Image> _img;
};

struct ZRStampMgr {
  std::vector<ZRStamp> _zr_stamp_list;
};

}  // namespace tovrik
