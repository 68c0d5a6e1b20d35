/*
 * Lays out posts as a scroll list of thumbnails and reports a press on one to the host. SetData
 * only stores the posts; Show wraps them into rows and sets up the list, which gets its cell
 * objects from CreateListElementClass. Init has to run before Show, as it supplies the picture
 * manager and the host that the cells use.
 */
#include "src/social/uncalled/HorizontalAppSNSObject.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Image.h"
#include "src/ui/UtilBinding.h"

namespace tovrik::AppSNS {

ENGINE_COMPONENT(HorizontalAppSNSObject)

namespace {

constexpr int ELEMENTS = 6;

}  // namespace

struct HorizontalAppSNSObject::ScrollListData : CustomScroll::ScrollData {
  explicit ScrollListData(Post post) : _appSNSData(std::move(post)) {}
  float GetHeight() const override { return 1; }
  Post _appSNSData;
};

class HorizontalAppSNSObject::ListElement : public CustomScroll::ListElementObject {
 public:
  explicit ListElement(HorizontalAppSNSObject& strip) : _strip(strip) {}

  void InitListSceneObject(SceneObject& element) override {
    _image = element.Find("image")->Get<Image>();
    Util::SetButtonAct(element, "", [this] { _strip._interfaceObject->OnClick(_post); });
  }
  void SetListElemData(const std::shared_ptr<CustomScroll::ScrollData>& data) override {
    // The cell holds a share in the post, so a press still has a valid one after SetData has
    // replaced the strip's list.
    _post = static_cast<const ScrollListData&>(*data)._appSNSData;
    const auto picture = _strip._appSNSResourceManager->GetThumbnailSpriteAndRequestLoad(*_post);
    _image->SetSprite(picture);
    // Hides the image while there is no thumbnail. UpdateList is what fills the cell again once
    // the picture has come.
    _image->SetAlpha(picture ? 1 : 0);
  }

 private:
  HorizontalAppSNSObject& _strip;
  Ref<Image> _image;
  Post _post;
};

void HorizontalAppSNSObject::Init(Host<IHorizontalAppSNSObject> host, AppSNSResourceManager& media) {
  _interfaceObject = host;
  _appSNSResourceManager = &media;
  _listElementObject->SetActive(false);
  _customScroll->Init(*this);
}

void HorizontalAppSNSObject::Show() {
  const auto rows = std::make_shared<CustomScroll::Rows::element_type>();
  for (const Post& post : _snsDataList) rows->push_back(std::make_shared<ScrollListData>(post));
  // Clears the old cells first, so that Show can be called again after another SetData. UpdateList
  // wouldn't be enough then, since the rows are made only here.
  _customScroll->Reset();
  _customScroll->SetColNum(1);
  _customScroll->AddElemObject(*_listElementObject, ELEMENTS);
  _customScroll->SetData(rows);
  _customScroll->SetupEnd();
}

std::unique_ptr<CustomScroll::ListElementObject> HorizontalAppSNSObject::CreateListElementClass() {
  return std::make_unique<ListElement>(*this);
}

}  // namespace tovrik::AppSNS
