/*
 * Stamps a photo by drawing it together with logo and text through a camera, and lets the user
 * pick the logo. AddLogoAndCopyright builds a stand from the template, fills it, draws it into a
 * target of the photo's size and reads the pixels back. LogoAndCopyrightUI keeps the bare photo,
 * stamps it anew for each logo and gives the result to its host on the decide button.
 */
#include "src/sharing/LogoAndCopyright.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiLayer.h"
#include "src/ui/UtilBinding.h"

namespace tovrik::LogoAndCopyright {

ENGINE_COMPONENT(LogoAndCopyrightTemplateBehaviour)
ENGINE_COMPONENT(LogoAndCopyrightUI)

std::string GetLogoTexureName(int index) {
  // File names count from 1: index 0 gives "LogoAndCopyright/Logo1".
  return "LogoAndCopyright/Logo" + std::to_string(index + 1);
}

std::shared_ptr<Texture> AddLogoAndCopyright(std::shared_ptr<Texture> photo, const Texture& logo,
                                             const std::string& copyright, bool is_dbg) {
  auto& stand = Resources::Load<Template>("LogoAndCopyright/LogoAndCopyright")
                    ->Instantiate<LogoAndCopyrightTemplateBehaviour>();
  const auto target = std::make_shared<RenderTarget>(photo->Width(), photo->Height());
  stand._camera->_target = target;
  // The layer takes on the target's size here; Fill reads PixelsPerUnit and rectangles, so it must
  // come after.
  UiLayer::UpdateAll();
  stand.Fill(std::move(photo), logo, copyright, is_dbg);
  Renderer::Draw(*stand._camera);
  stand.Owner().Destroy();
  return target->ReadPixels();
}

// ---- The picture ------------------------------------------------------------------------------

void LogoAndCopyrightTemplateBehaviour::Fill(std::shared_ptr<Texture> photo, const Texture& logo,
                                             const std::string& copyright, bool is_dbg) {
  _baseImage->SetSprite(Sprite::Of(std::move(photo)));
  // As many pixels as it covers: a small photo would show a large logo with jagged edges.
  const Vec2 size = _logoImage->Owner().Rect().Size() * _canvas->PixelsPerUnit();
  // The smaller ratio keeps the logo's shape and fits it in: 400x100 into 200x80 pixels gives
  // min(0.5, 0.8) = 0.5, so 200x50.
  const float scale =
      std::min(size.x / static_cast<float>(logo.Width()), size.y / static_cast<float>(logo.Height()));
  const auto length = [&](int pixels) {
    // A very flat logo could otherwise round to 0 pixels.
    return std::max(1, static_cast<int>(std::lround(static_cast<float>(pixels) * scale)));
  };
  _logoImage->SetSprite(Sprite::Of(logo.Scaled(length(logo.Width()), length(logo.Height()))));
  ShowCopyright(is_dbg ? "" : copyright);
  _dbg_copyrightText->SetText(is_dbg ? copyright : "");
}

void LogoAndCopyrightTemplateBehaviour::ShowCopyright(std::string copyright) {
  constexpr float SMALLEST_LETTERS = 11;  // pixels: anything less can't be read
  while (copyright.ends_with('\n')) copyright.pop_back();
  SceneObject& plate = *_copyrightText->Owner().Parent();
  plate.SetActive(!copyright.empty());
  // Letter size is in layer units: at 0.5 pixels per unit the least is 22.
  _copyrightText->SetSize(std::max(_copyrightText->Size(), SMALLEST_LETTERS / _canvas->PixelsPerUnit()));
  _copyrightText->SetText(std::move(copyright));
  // The plate is as large as the text needs it, and has at most the template's width.
  const Vec2 margin = plate.Rect().Size() - _copyrightText->Owner().Rect().Size();
  plate.Rect().SetSize(Axis::Horizontal,
                       std::min(plate.Rect().Width(), _copyrightText->PreferredWidth() + margin.x + 1));
  // Comes after the width, on which the text's line breaks and so its height depend.
  plate.Rect().SetSize(Axis::Vertical, _copyrightText->PreferredHeight() + margin.y);
}

// ---- The choice -------------------------------------------------------------------------------

void LogoAndCopyrightUI::Init(Host<ILogoAndCopyrightUI> host) {
  // Goes round: 0, 1, 2, 0.
  Util::SetButtonAct(_changeLogoButton, [this] { ShowLogo((_logoTypeIndex + 1) % LOGO_COUNT); });
  Util::SetButtonAct(
      _cancelButton, [host] { host->OnCancel(); }, DEFAULT_SE::CANCEL);
  Util::SetButtonAct(_decideButton, [this, host] { host->OnDecide(_outputTexture); });
}

void LogoAndCopyrightUI::SetData(std::shared_ptr<Texture> photo, std::string copyright,
                                 const std::string& title) {
  _title->SetText(title);
  _inputTexture = std::move(photo);
  _copyright = std::move(copyright);
  ShowLogo(0);
}

void LogoAndCopyrightUI::ShowLogo(int index) {
  _logoTypeIndex = index;
  const auto logo = Resources::Load<Texture>(GetLogoTexureName(index));
  // From the input, not the last output, or logos would lie on top of each other.
  _outputTexture = AddLogoAndCopyright(_inputTexture, *logo, _copyright);
  _baseImage->SetSprite(Sprite::Of(_outputTexture));
}

}  // namespace tovrik::LogoAndCopyright
