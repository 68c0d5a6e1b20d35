// A small page as an example: figures to choose from, a filter, and the one that was chosen to look at.
#include "engine/core/ComponentType.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ModelView.h"
#include "src/content/ABMgr.h"
#include "src/content/FigureTables.h"
#include "src/content/MDataMgr.h"
#include "src/content/UtilLoader.h"
#include "src/core/ItemParam.h"
#include "src/figure/ZRPackage.h"
#include "src/ui/Scroller.h"
#include "tests/app/InSampleWorld.h"

#include <gmock/gmock.h>

namespace tovrik {
namespace {

// ReadFigures fills _figures once, and the filter only picks from it into a new list. Rows are
// shared pointers, so the list and _figures hold the same ones.
class FigureCatalogPage : public PageBase {
 public:
  void StartFrame() override {
    PageBase::StartFrame();
    ReadFigures();
    _list->Startup(Scroller::SCROLL_MODE::vertical, FittingRows());
    _list->_item_listener = [this](const Scroller::Row& row) {
      // Otherwise a slow load could finish after a later one and replace the newer choice.
      _loading.Stop();  // of the figure that was tapped before
      _loading = StartTask(ShowFigure(row->key));
    };
    _filter->Changed().Add([this](const std::string&) {
      _list->SetScrollerData(FittingRows());
      _list->ChangeScrollerData(false, Scroller::SCROLL_MODE::vertical);
    });
    VekApp::Instance().FadeInScene();
  }
  void DestroyFrame() override { _list->Destroy(); }

 private:
  void ReadFigures() {
    const MDataMgr& master = MDataMgr::Instance();
    for (const auto& package :
         master.GetMZRPackageModelMgr().GetFindDataList_byZRType(ZRPackage::ZR_TYPE::ZR)) {
      const std::string icon = Util::CreateItemIconName(ItemType::Figure, package->id);
      const auto row = std::make_shared<ScrollerData>();
      // The key is the package's name, from which ShowFigure makes the bundle's path and the
      // prefab's name. The text is what is displayed and searched.
      row->key = package->name;
      row->text = master.GetTextString(package->disp_name_id);
      row->assets_path = VekPath::GetABPath_ItemIcon(icon);
      row->image_path = VekPath::GetABResourcesPath("item_icon/" + icon + ".png");
      _figures.push_back(row);
    }
  }
  Scroller::Rows FittingRows() const {
    const auto rows = std::make_shared<std::vector<Scroller::Row>>();
    std::ranges::copy_if(_figures, std::back_inserter(*rows), [this](const Scroller::Row& row) {
      // An empty filter is found at position 0 of every text, so it lets all rows through.
      return row->text.find(_filter->GetText()) != std::string::npos;
    });
    return rows;
  }
  // Takes the name by value: the task goes on after the listener has returned, when a reference to
  // the row's key might no longer hold.
  Task ShowFigure(std::string name) {
    // Lives in the coroutine's frame, so the claim lasts across the wait and until the model has
    // been made.
    const ABMgr::Claim bundle(VekPath::GetABPath_Obj(name));
    co_await bundle->WaitLoad();
    const auto model = bundle->LoadAsset<Template>(name + ".prefab");
    // Without such a prefab the view is handed null and not the figure from before.
    _view->Show(model ? &model->Instantiate() : nullptr);
  }

  Ref<InputField> _filter;
  Ref<Scroller> _list;
  Ref<ModelView> _view;
  std::vector<Scroller::Row> _figures;
  TaskHandle _loading;

  ENGINE_DESCRIBE(FigureCatalogPage, PageBase, _filter, _list, _view)
};
ENGINE_COMPONENT(FigureCatalogPage)

using FigureCatalog = InSampleWorld;

TEST_F(FigureCatalog, ShowsTheFigureThatIsChosen) {
  Open("figure_catalog");
  EXPECT_THAT(app.TextOf("List"), testing::StartsWith("マノたん\nグランドール\nキット・スーネ\nホー便"));
  app.Tap("Filter");
  app.Type("ドール");
  app.Step(2);
  EXPECT_THAT(app.TextOf("List"), testing::EndsWith("\nグランドール"));
  app.Tap("List/Viewport/Content/BaseObj[2]");
  const auto& view = app.Get<ModelView>("View");
  // The model comes only once its bundle has loaded, some frames after the tap.
  WaitFor("the figure", [&] { return bool(view.Model()); });
  EXPECT_TRUE(view.Model()->Name().starts_with("Gran_dol"));
  app.Drag("View", {60, 0});
  app.TakePicture("figure-catalog");
}

}  // namespace
}  // namespace tovrik
