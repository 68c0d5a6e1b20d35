// Puts one of the app's logos and the copyright lines into a photo.
#pragma once

#include "src/core/Common.h"
#include "src/core/Host.h"

namespace engine {
class Button;
class Camera;
class Image;
class RichText;
class Text;
class Texture;
class UiLayer;
}  // namespace engine

namespace tovrik::LogoAndCopyright {

constexpr int LOGO_COUNT = 3;
std::string GetLogoTexureName(int index);

// A picture of the same size. For debugging the lines stand bare on the whole photo, however many there are.
std::shared_ptr<Texture> AddLogoAndCopyright(std::shared_ptr<Texture> photo, const Texture& logo,
                                             const std::string& copyright, bool is_dbg = false);

// "LogoAndCopyright/LogoAndCopyright": how photo, logo and text stand. Its layer is as large as the photo.
class LogoAndCopyrightTemplateBehaviour : public Component {
 public:
  void Fill(std::shared_ptr<Texture> photo, const Texture& logo, const std::string& copyright, bool is_dbg);

  Ref<UiLayer> _canvas;
  Ref<Camera> _camera;
  Ref<Image> _baseImage;
  Ref<Image> _logoImage;
  Ref<Text> _copyrightText;  // its parent is the plate behind it
  Ref<Text> _dbg_copyrightText;

 private:
  void ShowCopyright(std::string copyright);

  ENGINE_DESCRIBE(LogoAndCopyrightTemplateBehaviour, Component, _canvas, _camera, _baseImage, _logoImage,
                  _copyrightText, _dbg_copyrightText)
};

// "LogoAndCopyright/LogoAndCopyrightUI" in a dialog: the user looks at the result and chooses the logo.
class LogoAndCopyrightUI : public Component {
 public:
  struct ILogoAndCopyrightUI {
    virtual ~ILogoAndCopyrightUI() = default;
    virtual void OnCancel() = 0;
    virtual void OnDecide(std::shared_ptr<Texture> photo) = 0;
  };

  void Init(Host<ILogoAndCopyrightUI> host);
  // Begins with the first logo. Without new data the panel comes back as it was left.
  void SetData(std::shared_ptr<Texture> photo, std::string copyright, const std::string& title);

  Ref<RichText> _title;
  Ref<Image> _baseImage;
  Ref<Button> _changeLogoButton;
  Ref<Button> _cancelButton;
  Ref<Button> _decideButton;

 private:
  void ShowLogo(int index);

  std::shared_ptr<Texture> _inputTexture;
  std::shared_ptr<Texture> _outputTexture;
  std::string _copyright;
  int _logoTypeIndex = 0;

  ENGINE_DESCRIBE(LogoAndCopyrightUI, Component, _title, _baseImage, _changeLogoButton, _cancelButton,
                  _decideButton)
};

}  // namespace tovrik::LogoAndCopyright
