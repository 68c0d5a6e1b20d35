#include "src/works/WorkingDataService.h"

#include "engine/assets/Resources.h"
#include "engine/core/Answer.h"
#include "engine/data/Template.h"
#include "src/core/AppRoot.h"
#include "src/core/Localization.h"
#include "src/core/ParamsStr.h"
#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"
#include "src/core/util/UtilText.h"
#include "src/net/UserData.h"
#include "src/ui/SimpleDialog.h"
#include "src/works/GalleryService.h"

#include <boost/algorithm/string/replace.hpp>

namespace tovrik {

namespace {

std::string WorkPath(const std::string& file_name) {
  return VekPath::GetDataPath("WorkData/" + file_name);
}

std::string KindPath() {
  return WorkPath("WorkingData.dat");
}

}  // namespace

std::string WorkingDataService::GetDioramaWorkDataPath() {
  return WorkPath("diorama_work_data.json");
}
std::string WorkingDataService::GetFigurePoseWorkDataPath() {
  return WorkPath("figure_pose_work_data.json");
}
std::string WorkingDataService::GetGalleryWorkDataPath() {
  return WorkPath("gallery_work_data.json");
}

// ---- While the user works ---------------------------------------------------------------------

void WorkingDataService::Init() {
  const auto record = ReadSavedRecord<WorkingData>(KindPath(), "作業データの種類情報を読み込みました");
  _working_data = record ? *record : WorkingData();
  if (!record) SaveKind();
}

void WorkingDataService::SaveKind() const {
  WriteSavedRecord(_working_data, KindPath(), "作業データの種類情報を保存");
}

void WorkingDataService::Setup(DATA_TYPE type, const std::string& figure_name) {
  _working_data = {type, figure_name};
  SaveKind();
}

void WorkingDataService::Begin(DATA_TYPE type, const std::string& figure_name, Host<IEdit> edit,
                               Host<IRoom> room, bool is_resumed) {
  if (!is_resumed) Clear();
  _edit_page = edit;
  _gallery_data = room;
  Setup(type, figure_name);
  if (is_resumed) SaveTmpData();
}

void WorkingDataService::SetupTmpSaveForDiorama(Host<IEdit> edit, bool is_resumed) {
  Begin(ZR_DIORAMA, "", edit, nullptr, is_resumed);
}

void WorkingDataService::SetupTmpSaveForFigurePose(Host<IEdit> edit, bool is_resumed) {
  const Ref<ZRObj> figure = edit->GetSelectZRObj();
  Begin(ZR_POSE, figure ? figure->GetZRName() : "", edit, nullptr, is_resumed);
}

void WorkingDataService::SetupTmpSaveForGallery(Host<IRoom> room, bool is_resumed) {
  Begin(GALLERY_DATA, "", nullptr, room, is_resumed);
}

void WorkingDataService::SaveTmpData() {
  if (_edit_page) _edit_page->OnSaveTmpData();
  if (_edit_page && !_edit_page->IsWorkChanged() && !ExistsWorkData()) return;
  switch (_working_data.data_type) {
    case ZR_DIORAMA:
      if (_edit_page) WriteDocument(_edit_page->GetZRDioramaModelForTmpSave(), GetDioramaWorkDataPath());
      break;
    case ZR_POSE:
      if (const Ref<ZRObj> figure = _edit_page ? _edit_page->GetSelectZRObj() : nullptr)
        figure->CreateZRPose("tmp", -1)->Save(GetFigurePoseWorkDataPath());
      break;
    case GALLERY_DATA:
      if (_gallery_data) WriteDocument(_gallery_data->GetGalleryDataModel(), GetGalleryWorkDataPath());
      break;
    default:
      break;
  }
}

void WorkingDataService::Release() {
  _edit_page = nullptr;
  _gallery_data = nullptr;
}

void WorkingDataService::Clear() {
  Release();
  Setup(NONE, "");
  for (const std::string& path :
       {GetDioramaWorkDataPath(), GetFigurePoseWorkDataPath(), GetGalleryWorkDataPath()})
    SavedText::Delete(path);
}

// ---- At the next start ------------------------------------------------------------------------

bool WorkingDataService::ExistsWorkData() const {
  switch (_working_data.data_type) {
    case ZR_DIORAMA:
      return VekPath::FileExists(GetDioramaWorkDataPath());
    case ZR_POSE:
      return VekPath::FileExists(GetFigurePoseWorkDataPath()) && !Util::IsBlank(_working_data.figure_name);
    case GALLERY_DATA:
      return VekPath::FileExists(GetGalleryWorkDataPath());
    default:
      return false;
  }
}

TaskOf<bool> WorkingDataService::StartWorkingRestartConfirmationDialog(Ref<SceneObject> parent) {
  const std::map<int, std::string> kinds = {
      {ZR_DIORAMA, "ジオラマ"}, {ZR_POSE, "ポーズ"}, {GALLERY_DATA, "ギャラリー"}};
  const auto kind = kinds.find(_working_data.data_type);
  const auto text = GetTextData("working_restart_confirmation_text")->Clone();
  boost::replace_all(text->text, "#NAME#", kind == kinds.end() ? "" : GetTextData(kind->second)->text);

  SimpleDialog& dialog = Resources::Load<Template>("Prefabs/SimpleDialog")->Instantiate<SimpleDialog>(parent);
  const Answer<bool> agrees;
  dialog.OpenDialog(GetTextData("確認"), text, agrees.Gives(false), agrees.Gives(true));
  dialog.ChangeOkButtonText(GetTextData("はい"));
  dialog.ChangeCancelButtonText(GetTextData("いいえ"));
  dialog.TakeButtonsOnly();
  const Ref<SceneObject> dialog_obj = dialog.Owner();
  co_await agrees;
  if (dialog_obj) dialog_obj->Destroy();
  co_return *agrees;
}

void WorkingDataService::RestartWork() {
  switch (_working_data.data_type) {
    case GALLERY_DATA:
      return RestartGallery();
    case ZR_POSE:
      return AppRoot::Get().LoadScene(
          "zr_edit", Util::Format("EDIT_MODE=ZR_FIGURA2,ZR_NAME={0},POSE_NAME={1},SHOULD_RECOVER_WORK_DATA=1",
                                  _working_data.figure_name, ZRPose::s_GetUniqueName(true, "Pose0", -1)));
    case ZR_DIORAMA:
      return RestartDiorama();
    default:
      AppRoot::Get().LoadScene("Home");
  }
}

void WorkingDataService::RestartGallery() {
  const auto gallery = LoadGalleryDataModel();
  if (!gallery || !gallery->interior_save_data) return AppRoot::Get().LoadScene("Home");
  AppRoot::Get().LoadScene("gallery",
                           Util::Format("GALLERY_JSON_PATH={0},GALLERY_SLOT_ID={1},GALLERY_BASE_ID={2},"
                                        "PUBLISHED_SLOT_ID={3}",
                                        ParamsStr::Escape(GetGalleryWorkDataPath()), gallery->slot_id,
                                        gallery->interior_save_data->gallery_base_id,
                                        GalleryService::Instance().GetSlotIdPublishedGallery()));
}

void WorkingDataService::RestartDiorama() {
  const ZRDiorama::ModelPtr diorama = LoadZRDioramaModel();
  if (diorama) UserData::Instance()._select_world_id = diorama->world_id;
  AppRoot::Get().LoadScene(
      "zr_edit",
      Util::Format("EDIT_MODE=ZR_DIORAMA_EDIT,ZR_DIORAMA_NAME={0},ZR_DIORAMA_JSON_PATH={1},SLOT_NUM={2},"
                   "SHOULD_RECOVER_WORK_DATA=0,IS_DIORAMA_PRESET=0",
                   diorama ? ParamsStr::Escape(diorama->name) : "",
                   ParamsStr::Escape(GetDioramaWorkDataPath()), diorama ? diorama->slot_num : -1));
}

ZRDiorama::ModelPtr WorkingDataService::LoadZRDioramaModel() {
  return ZRDiorama::MODEL::CreateLoad(GetDioramaWorkDataPath());
}

std::shared_ptr<GalleryDataModel> WorkingDataService::LoadGalleryDataModel() {
  return ReadSavedRecord<GalleryDataModel>(GetGalleryWorkDataPath());
}

}  // namespace tovrik
