// Stamps on a photo.
#pragma once

#include "src/core/Common.h"

namespace engine {
class Camera;
class Image;
class Sprite;
}  // namespace engine

namespace tovrik {

struct MStampModel;

// As it is saved.
struct IStampModel {
  int stamp_id = 0;
  Vec3 pos{0};  // on the screen
  Vec3 scale{0};
  float rot_z = 0;

  void SetData_fromTransform(int id, const SceneObject& stamp, const Camera& camera);
  BOOST_DESCRIBE_CLASS(IStampModel, (), (stamp_id, pos, scale, rot_z), (), ())
};

// On the screen. Where it stands is told by its image's object.
class IStamp {
 public:
  static constexpr const char* CATEGORY = "EditPage";  // of its pictures' bundles

  // Shows the stamp on the image as soon as it is loaded. The action runs then, also when there is no
  // picture.
  static std::shared_ptr<IStamp> Create_fromMStampModel(Ref<Image> image,
                                                        std::shared_ptr<const MStampModel> row,
                                                        Action end_action = {});

  void SetSelect(bool is_select);

  std::shared_ptr<const MStampModel> _m_stamp_model;
  int _stamp_id = 0;
  Vec2 _pos{0};
  Vec2 _scale{0};
  float _rot_z = 0;
  Ref<Image> _img;

  // ---- No screen calls these ----
  Ref<Image> GetImage() const { return _img; }
  // Hands over none when there is no picture.
  static void GetSprite_fromMStampModel(std::shared_ptr<const MStampModel> row,
                                        std::function<void(std::shared_ptr<Sprite>)> action);
  Ref<SceneObject> GetSceneObject() const;
  // Of the values above, which are those of its creation.
  IStampModel toModel() const;
};

}  // namespace tovrik
