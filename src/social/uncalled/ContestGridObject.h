// The best entries of a contest in a grid, the user's own first. No screen calls this.
#pragma once

#include "src/core/Common.h"
#include "src/core/Host.h"
#include "src/net/WebApi_AppSNS.h"

namespace engine {
class Button;
class Image;
class Sprite;
}  // namespace engine

namespace tovrik::Contest {

using ExcellentImage = WebApi_GetContestJoinInfo::ExcellentImage;

class ContestGridItem : public Component {
 public:
  class IContestGridItem {
   public:
    virtual ~IContestGridItem() = default;
    virtual void OnImageSelect(int image_no) = 0;
  };

  void Init(Host<IContestGridItem> host);
  void SetImage(int image_no, std::shared_ptr<Sprite> sprite, bool is_mine, int rank);

  Ref<Button> _button;
  Ref<Image> _image;
  Ref<SceneObject> _myObject;
  Ref<SceneObject> _top1Object;
  Ref<SceneObject> _top10Object;

 private:
  Host<IContestGridItem> _interfaceObject;
  int _imageNo = 0;

  ENGINE_DESCRIBE(ContestGridItem, Component, _button, _image, _myObject, _top1Object, _top10Object)
};

class ContestGridObject : public Component, public ContestGridItem::IContestGridItem {
 public:
  class IContestGridObject {
   public:
    virtual ~IContestGridObject() = default;
    // Asked once for each cell in SetData and not again, so a picture that arrives later shows
    // only after another SetData.
    virtual std::shared_ptr<Sprite> GetSprite(const std::string& img_url) = 0;
    // The record lies in the grid's own list, so a handler that calls SetData must copy it first.
    virtual void OnImageSelect(const ExcellentImage& image) = 0;
  };

  void Init(Host<IContestGridObject> host);
  void Reset();
  // Takes the list by value because it sorts it. A my_image_no that matches no image puts none in
  // front and marks none.
  void SetData(std::vector<ExcellentImage> images, int my_image_no);
  void OnImageSelect(int image_no) override;

  Ref<SceneObject> _gridObject;
  Ref<ContestGridItem> _contestGridItem;  // a cell

 private:
  Host<IContestGridObject> _interfaceObject;
  // The copies that SetData made. The template isn't among them, so it outlives Reset and can be
  // copied again.
  std::vector<Ref<SceneObject>> _objectList;
  // In the order shown. Reset leaves it as it is; SetData replaces it.
  std::vector<ExcellentImage> _imageList;

  ENGINE_DESCRIBE(ContestGridObject, Component, _gridObject, _contestGridItem)
};

}  // namespace tovrik::Contest
