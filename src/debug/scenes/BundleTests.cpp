/*
 * Tries out downloads and bundles in three small components. One steps the download manager on
 * each frame, and one puts a bundled model into the scene. The page shows a banner from a bundle
 * and holds that bundle until the close button answers; leaving the page early releases it by
 * force instead. Its two tests claim stamps under several categories, drop the categories one by
 * one and log which pictures can still be had.
 */
#include "src/debug/scenes/BundleTests.h"

#include "engine/core/Answer.h"
#include "engine/core/ComponentType.h"
#include "engine/core/Template.h"
#include "engine/graphics/Texture.h"
#include "engine/ui/Image.h"
#include "src/content/ABMgr.h"
#include "src/content/DLFileMgr.h"
#include "src/core/VekDbg.h"
#include "src/core/VekPath.h"
#include "src/core/util/UtilText.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(DLFileMgrTest)
ENGINE_COMPONENT(AssetBundleTest)
ENGINE_COMPONENT(StampAB_TestScene)

void DLFileMgrTest::OnFrame() {
  DLFileMgr::Instance().Update();
}

Task AssetBundleTest::Load() {
  const std::string path = VekPath::GetVekAssetsPath("Test/simple1");
  VekDbg::Log("AssetBundle Load Path:" + path);
  // The claim is a local of the task, so it is held through the wait and until the model has been
  // made.
  const ABMgr::Claim bundle(path);
  co_await bundle->WaitLoad();
  if (const auto model = bundle->LoadAsset<Template>("Simple1.prefab")) model->Instantiate();
}

// ---- Pictures ---------------------------------------------------------------------------------

namespace {

constexpr const char* CATEGORY = "test_cateogry";
constexpr const char* CATEGORY2 = "test_cateogry2";
constexpr const char* WORK_CATEGORY = "ab_work_category";

std::string StampName(int id) {
  return "stamp/" + Util::Digits(id, 6);
}
// Only starts the load. Callers wait for the handle, or for all loads, before they ask it for a
// picture.
ABMgr::HandlePtr LoadStamp(int id, const std::string& category) {
  return ABMgr::Instance().LoadABFile_Async(VekPath::GetABDataPath(StampName(id)), category);
}
// "10o ", or "10x " when the bundle doesn't give its picture.
std::string TryTexture(const ABMgr::HandlePtr& handle, int id) {
  const auto texture = handle->LoadAsset<Texture>(VekPath::GetABResourcesPath(StampName(id) + ".png"));
  return std::to_string(id) + (texture ? "o " : "x ");
}

}  // namespace

void StampAB_TestScene::StartFrame() {
  TestScenePage::StartFrame();
  StartTask(ShowBanner());
}

// The user may leave without closing the picture.
void StampAB_TestScene::DestroyFrame() {
  for (const char* category : {CATEGORY, CATEGORY2}) ABMgr::Instance().UnloadCategory_Force(category);
}

Task StampAB_TestScene::ShowBanner() {
  ABMgr& bundles = ABMgr::Instance();
  const auto handle = bundles.LoadABFile_Async(VekPath::GetABDataPath("lotra_banner/000001"), CATEGORY);
  co_await handle->WaitLoad();
  if (const auto texture =
          handle->LoadAsset<Texture>(VekPath::GetABResourcesPath("lotra_banner/000001/000001.png")))
    Owner().Find("Image")->Get<Image>()->SetSprite(Sprite::Of(texture, Vec2(0)));
  // The button is wired after the load, so only a press from here on ends the wait.
  const Answer<> closed;
  Util::SetButtonAct(Owner(), "close", closed.Gives());
  co_await closed;
  // Not before the picture is closed, since the sprite on screen is still made from this bundle's
  // texture.
  bundles.Unload_Category(CATEGORY);
}

// The order of the steps is the test. If a bundle goes with its last claim, the log reads "10o 10x
// 11o 12x 13o 14o 14x ": 11 outlives the first category through the second, and 13 is untouched
// when the second is forced out.
Task StampAB_TestScene::TestUnload() {
  ABMgr& bundles = ABMgr::Instance();
  const auto first = LoadStamp(10, CATEGORY), shared = LoadStamp(11, CATEGORY);
  const auto same = LoadStamp(11, CATEGORY2), second = LoadStamp(12, CATEGORY2);
  co_await bundles.WaitLoadAll();
  std::string found;
  found += TryTexture(first, 10);
  bundles.Unload_Category(CATEGORY);
  found += TryTexture(first, 10);
  found += TryTexture(same, 11);  // another category has claimed it as well
  const auto third = LoadStamp(13, CATEGORY);
  co_await third->WaitLoad();
  bundles.UnloadCategory_Force(CATEGORY2);
  found += TryTexture(second, 12);
  found += TryTexture(third, 13);
  const auto last = LoadStamp(14, CATEGORY2);
  co_await last->WaitLoad();
  found += TryTexture(last, 14);
  bundles.UnloadAll_Force();
  found += TryTexture(last, 14);
  VekDbg::Log(found);
}

// Stamp 10 is claimed twice in one category, and 11 once in it and once outside. After the forced
// unload, 10 shows whether both claims went together, and 11 whether the outside claim still
// holds.
Task StampAB_TestScene::TestUnloadForced() {
  ABMgr& bundles = ABMgr::Instance();
  const auto claimed = LoadStamp(10, WORK_CATEGORY), again = LoadStamp(10, WORK_CATEGORY);
  const auto shared = LoadStamp(11, WORK_CATEGORY), other = LoadStamp(11, "");
  co_await bundles.WaitLoadAll();
  std::string found;
  found += TryTexture(again, 10);
  found += TryTexture(shared, 11);
  bundles.UnloadCategory_Force(WORK_CATEGORY);
  found += TryTexture(claimed, 10);
  found += TryTexture(other, 11);
  // The category's unload doesn't cover this claim, so it is given back by hand.
  other->Unload();
  VekDbg::Log(found);
}

}  // namespace tovrik
