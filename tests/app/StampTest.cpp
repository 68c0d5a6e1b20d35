/*
 * Covers a stamp in two ways: built by the factory from a table row whose picture can't be
 * fetched, and put together by hand and judged by the pixels it draws. The first test follows the
 * row's scale and blend mode into the scene object and back out into a saved model. The second
 * compares screen captures before, during and after selection.
 */
#include "src/content/ItemTables.h"
#include "src/figure/IStamp.h"

#include "engine/graphics/Camera.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Renderer.h"
#include "engine/ui/Image.h"
#include "src/content/ABMgr.h"
#include "tests/app/App.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace tovrik {
namespace {

TEST(Stamp, TakesItsLookAndSizeFromItsRow) {
  App app;
  app.ExpectError("NotFound ProjectZR Download Data");
  SceneObject& object = app.LoadDocument(R"({ "name": "Stamp", "rect": {}, "Image": {} })");
  const auto row = std::make_shared<MStampModel>();
  row->stamp_id = 4;
  row->def_scale = 50;
  row->disp_type = MStampModel::DISP_TYPE::ADD;
  bool has_ended = false;
  const auto stamp = IStamp::Create_fromMStampModel(object.Get<Image>(), row, [&] { has_ended = true; });
  // The callback comes while the manager is updated, so each round of the wait has to call Update.
  app.WaitFor("the stamp", [&] {
    ABMgr::Instance().Update();
    return has_ended;
  });
  EXPECT_EQ(stamp->GetImage()->GetMaterial()->GetShader()->blend, Blend::Additive);
  // A def_scale of 50 is a percentage: x and y become 0.5, while z stays 1.
  EXPECT_EQ(object.LocalScale(), Vec3(0.5f, 0.5f, 1));
  EXPECT_FALSE(stamp->GetImage()->IsEnabled());  // there is no picture of it

  object.SetLocalEuler({0, 0, 30});
  IStampModel saved;
  saved.SetData_fromTransform(4, object, SceneObject::Create("Camera").Add<Camera>());
  EXPECT_EQ(saved.scale, object.LocalScale());
  EXPECT_NEAR(saved.rot_z, 30, 0.01f);

  // The stamp outlives its object here, and selecting it then must do no harm.
  object.Destroy();
  app.Step();
  stamp->SetSelect(true);
  EXPECT_FALSE(stamp->GetSceneObject());
}

TEST(Stamp, ShowsThatItIsChosen) {
  TestDriver app({.width = 360, .height = 640, .draws = true});
  IStamp stamp;
  stamp._img = app.LoadDocument(R"({ "name": "Stamp", "rect": { "size": [400, 400] }, "Image": {
      "_sprite": "Style/Icon/heart", "_material": "Common/SelectStamp/Select_Stamp_mat" } })")
                   .Get<Image>();
  stamp._img->OwnMaterial().Set("_Texture2D", stamp._img->GetSprite()->texture);
  const auto count_red = [&] {
    app.Step();
    const auto picture = Renderer::CaptureScreen();
    return std::ranges::count_if(picture->Pixels(),
                                 [](Pixel p) { return p.r > 200 && p.g < 50 && p.b < 50; });
  };
  EXPECT_EQ(count_red(), 0);
  stamp.SetSelect(true);
  EXPECT_GT(count_red(), 300);
  stamp.SetSelect(false);
  EXPECT_EQ(count_red(), 0);
}

}  // namespace
}  // namespace tovrik
