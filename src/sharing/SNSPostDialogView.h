// Sends a photo or movie to an outside social network, step by step.
#pragma once

#include "src/sharing/LogoAndCopyright.h"
#include "src/ui/AnimEndBehaviour.h"
#include "src/ui/GotoSettingDialogView.h"

namespace engine {
class InputField;
}

namespace tovrik {

class HashTagList;
class MoviePlayerManager;

// The user chooses a network, then the logo of a photo, and writes a text. Back leads one step back.
class SNSPostDialogView : public AnimEndBehaviour,
                          public LogoAndCopyright::LogoAndCopyrightUI::ILogoAndCopyrightUI {
 public:
  class SNSPostDialogViewClass {
   public:
    static void ShowDialogForPhoto(std::shared_ptr<Texture> photo, std::vector<std::string> hashtags,
                                   std::string copyright, Action on_close = {});
    static void ShowDialogForVideo(std::string movie_path, std::vector<std::string> hashtags,
                                   std::string copyright, Action on_close = {});
  };

  static constexpr const char* EMBED_MAGIC_STRING = "Tovrik";  // marks pictures that were shared
  static constexpr const char* DEFAULT_HASH_TAG = "#トヴリク";
  static constexpr size_t INSTAGRAM_TEXT_MAX_LENGTH = 2200;  // in UTF-16 units
  enum class SNS_TYPE { NONE = 0, TWITTER = 1, INSTAGRAM = 2, FACEBOOK = 3 };

  void Show() override;
  void OnBackKey() override;
  void OnHideCallback() override;
  void OnDestroyed() override { _permissionNotice.reset(); }
  void OnCancel() override { SelectSNSMode(); }
  void OnDecide(std::shared_ptr<Texture> photo) override;

  Ref<Button> _maskButton;

  Ref<SceneObject> _selectSNSObject;
  Ref<SceneObject> _instagramNotInstallText;
  Ref<Button> _instagramButton;
  Ref<Button> _twitterButton;  // the template hides these two: the app offers the first alone
  Ref<Button> _facebookButton;
  Ref<Button> _selectSNSCancelButton;
  Ref<HashTagList> _hashTagList;  // hidden too: posts get the app's own hashtag alone

  Ref<LogoAndCopyright::LogoAndCopyrightUI> _logoAndCopyrightUI;  // its parent is the step

  Ref<SceneObject> _textInputObject;
  Ref<SceneObject> _mediaArea;
  Ref<Image> _photoImage;
  Ref<InputField> _inputField;
  Ref<SceneObject> _inputLimit;
  Ref<RichText> _nowText;
  Ref<RichText> _maxText;
  Ref<Button> _tweetButton;
  Ref<Button> _backButton;

  Ref<SceneObject> _postCompleteObject;
  Ref<Button> _okButton;

 private:
  static SNSPostDialogView& Create(const std::vector<std::string>& hashtags, std::string copyright,
                                   Action on_close);
  void Setup();
  void ShowStep(const Ref<SceneObject>& step);
  void SelectSNSMode();
  void Choose(SNS_TYPE type);
  Task ChooseTwitter();
  void InputTextMode();
  void ShowMovie();
  void AnalyzeText(const std::string& text);
  Task Post();
  void TellWhereItIs();
  TaskOf<std::string> WritePostFile();
  TaskOf<bool> Send(std::string file);

  bool IsPhoto() const { return _videoFilePath.empty(); }

  std::shared_ptr<Texture> _tex;
  std::string _videoFilePath;
  std::string _copyright;
  Action _onCloseCallback;
  SNS_TYPE _select_sns_type = SNS_TYPE::NONE;
  bool _isResizeTextureReset = true;  // the photo doesn't have the network's size yet
  std::shared_ptr<Texture> _postTexture;
  Ref<MoviePlayerManager> _moviePlayer;
  TaskHandle _work;  // linking or posting: the dialog stays meanwhile
  std::unique_ptr<GotoSettingDialogView::GotoSettingDialogViewClass> _permissionNotice;

  ENGINE_DESCRIBE(SNSPostDialogView, AnimEndBehaviour, _maskButton, _selectSNSObject,
                  _instagramNotInstallText, _instagramButton, _twitterButton, _facebookButton,
                  _selectSNSCancelButton, _hashTagList, _logoAndCopyrightUI, _textInputObject, _mediaArea,
                  _photoImage, _inputField, _inputLimit, _nowText, _maxText, _tweetButton, _backButton,
                  _postCompleteObject, _okButton)
};

}  // namespace tovrik
