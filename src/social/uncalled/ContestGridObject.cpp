/*
 * Fills a grid with copies of one template cell and passes a press on a cell to the host as the
 * whole image record. The press reaches the grid as a number, which it looks up in its sorted
 * list. Init must come before SetData, because the sprites are asked from the host.
 */
#include "src/social/uncalled/ContestGridObject.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "src/ui/UtilBinding.h"

namespace tovrik::Contest {

ENGINE_COMPONENT(ContestGridItem)
ENGINE_COMPONENT(ContestGridObject)

void ContestGridItem::Init(Host<IContestGridItem> host) {
  _interfaceObject = host;
  Util::SetButtonAct(_button, [this] { _interfaceObject->OnImageSelect(_imageNo); });
}

void ContestGridItem::SetImage(int image_no, std::shared_ptr<Sprite> sprite, bool is_mine, int rank) {
  _imageNo = image_no;
  _image->SetSprite(std::move(sprite));
  _image->SetKeepAspect(true);
  _myObject->SetActive(is_mine);
  _top1Object->SetActive(rank == 1);
  // Starts at 2 because rank 1 has its own mark; 0, a negative rank or 11 shows neither.
  _top10Object->SetActive(rank >= 2 && rank <= 10);
}

void ContestGridObject::Init(Host<IContestGridObject> host) {
  _interfaceObject = host;
  _contestGridItem->Owner().SetActive(false);
}

void ContestGridObject::Reset() {
  for (const Ref<SceneObject>& cell : _objectList) cell->Destroy();
  _objectList.clear();
}

void ContestGridObject::SetData(std::vector<ExcellentImage> images, int my_image_no) {
  Reset();
  _imageList = std::move(images);
  // Those without a rank come last.
  std::ranges::sort(_imageList, {}, [my_image_no](const ExcellentImage& image) {
    // Tuples compare from left to right and false sorts before true, so the user's own image leads
    // even without a rank. With my_image_no 7, the images 3 (rank 2), 7 (rank -1) and 5 (rank 1)
    // come out as 7, 5, 3.
    return std::tuple(image.image_no != my_image_no, image.rank < 0, image.rank, image.image_no);
  });
  for (const ExcellentImage& image : _imageList) {
    SceneObject& cell = _contestGridItem->Owner().Copy(*_gridObject);
    // Init switched the template off, so the copy has to be switched on.
    cell.SetActive(true);
    ContestGridItem& item = *cell.Get<ContestGridItem>();
    item.Init(*this);
    item.SetImage(image.image_no, _interfaceObject->GetSprite(image.img_url), image.image_no == my_image_no,
                  image.rank);
    _objectList.push_back(cell);
  }
}

void ContestGridObject::OnImageSelect(int image_no) {
  const auto image = std::ranges::find(_imageList, image_no, &ExcellentImage::image_no);
  if (image != _imageList.end()) _interfaceObject->OnImageSelect(*image);
}

}  // namespace tovrik::Contest
