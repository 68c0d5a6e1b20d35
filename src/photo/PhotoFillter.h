// What is laid over a photo: an effect or a filter of the master table, as the look of its image.
#pragma once

#include "src/core/Common.h"

#include <optional>

namespace engine {
class Image;
class Material;
class Sprite;
}  // namespace engine

namespace tovrik {

struct MPhotoEffectModel;

// One photo has one at a time. Nothing is changed for good: the image shows its own picture again afterwards.
class PhotoFillter_Base {
 public:
  virtual ~PhotoFillter_Base() = default;
  // Also again, when the image has got another picture.
  virtual void Attach(Ref<Image> image) { _attach_img = image; }
  virtual void Detach() {}

 protected:
  Ref<Image> _attach_img;
};

// The photo as it is.
class PhotoFillter_Nop : public PhotoFillter_Base {
 public:
  void Attach(Ref<Image> image) override;
};

// A shader, with a colour if the row has one: "red,green,blue,alpha".
class PhotoFilter_Table : public PhotoFillter_Base {
 public:
  PhotoFilter_Table(const std::string& shader_name, const std::string& color);
  void Attach(Ref<Image> image) override;
  void Detach() override;

  // ---- No screen calls these ----
  const std::shared_ptr<Material>& GetMaterial() const { return _material; }

 private:
  std::shared_ptr<Material> _material;
};

// Grey, pixel by pixel: for devices whose shaders can't be trusted. No screen calls this.
class PhotoFillter_PGTest : public PhotoFillter_Base {
 public:
  void Attach(Ref<Image> image) override;
  void Detach() override;

 private:
  std::shared_ptr<Sprite> _backup_sprite;
};

class PhotoFillter {
 public:
  // None, or a row whose shader the app hasn't got: the photo as it is.
  static std::unique_ptr<PhotoFillter_Base> Create(const std::shared_ptr<const MPhotoEffectModel>& row);
};

}  // namespace tovrik
