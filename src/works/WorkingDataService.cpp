/*
 * Keeps a copy of the open work on disk beside a small record of its kind, its figure and the
 * hashes its slot has held, and uses both after a restart to decide where the work can go on.
 * Begin ties the service to an editor or a room, SaveTmpData pulls the current model out of it,
 * and Clear drops copy and record together. RestartWork then branches by the recorded kind. A slot
 * whose document has a hash that isn't recorded counts as changed from elsewhere, so a room moves
 * to another slot instead of overwriting it. The restart steps rest on the record that Init loads.
 */
#include "src/works/WorkingDataService.h"

#include "engine/assets/Resources.h"
#include "engine/core/Answer.h"
#include "engine/core/Template.h"
#include "src/core/AppRoot.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/FilledText.h"
#include "src/core/Localization.h"
#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"
#include "src/core/util/UtilHash.h"
#include "src/core/util/UtilText.h"
#include "src/net/UserData.h"
#include "src/ui/SimpleDialog.h"
#include "src/works/DioramaSlotService.h"
#include "src/works/GalleryService.h"
#include "src/works/WorkParams.h"

namespace tovrik {

namespace {

std::string WorkPath(const std::string& file_name) {
  return VekPath::GetDataPath("WorkData/" + file_name);
}

std::string KindPath() {
  return WorkPath("WorkingData.dat");
}

// Home opens only after the user has closed the messages, since the scene is loaded behind the
// wait.
Task TellThatItWaits() {
  co_await ZRDataServerService::TellOfMovedWorks();
  AppRoot::Get().LoadScene("Home");
}

// Home asks for the work again.
void TellOfLittleStorage() {
  AppRoot::Get().ShowInfoPopup("ストレージの空き容量が不足しています。");
  AppRoot::Get().LoadScene("Home");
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
  if (!record) return SaveKind();
  // The raw text is searched because the parsed list looks the same, empty, whether the field is
  // missing or the slot simply held nothing. Only a record without the field gets its hash filled
  // in below.
  if (SavedText::Read(KindPath()).value_or("").find("known_hash_list") != std::string::npos) return;
  // Earlier versions didn't note it, and nothing has come into the slot yet.
  if (const auto diorama = LoadZRDioramaModel())
    NoteSlot(DioramaSlotService::GetZRDioramaDataPath(diorama->slot_num));
  else if (const auto gallery = LoadGalleryDataModel())
    NoteSlot(GalleryService::GetGalleryDataPath(gallery->slot_id));
}

void WorkingDataService::SaveKind() const {
  WriteSavedRecord(_working_data, KindPath(), "作業データの種類情報を保存");
}

void WorkingDataService::Setup(DATA_TYPE type, const std::string& figure_name) {
  _working_data.data_type = type;
  _working_data.figure_name = figure_name;
  SaveKind();
}

// The order matters. Clear also releases both hosts, so it has to run before they are set, and
// Setup must come before SaveTmpData, which picks its branch by the type. A resumed work skips
// Clear and so keeps its known hashes, and its old copy is then replaced at once by one from the
// new page.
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
  // Without a selected figure the name is empty, and ExistsWorkData then reports no pose to go on
  // with.
  Begin(ZR_POSE, figure ? figure->GetZRName() : "", edit, nullptr, is_resumed);
}

void WorkingDataService::SetupTmpSaveForGallery(Host<IRoom> room, bool is_resumed) {
  Begin(GALLERY_DATA, "", nullptr, room, is_resumed);
}

void WorkingDataService::SaveTmpData() {
  if (_edit_page) _edit_page->OnSaveTmpData();
  // An unchanged editor writes nothing while there is no copy, so opening a work and looking
  // around leaves nothing to ask about. Once a copy exists it is kept up to date even if
  // IsWorkChanged says false, as it can right after resuming.
  if (_edit_page && !_edit_page->IsWorkChanged() && !ExistsWorkData()) return;
  switch (_working_data.data_type) {
    case ZR_DIORAMA:
      if (_edit_page) {
        const ZRDiorama::ModelPtr diorama = _edit_page->GetZRDioramaModelForTmpSave();
        NoteSlot(DioramaSlotService::GetZRDioramaDataPath(diorama ? diorama->slot_num : -1));
        WriteDocument(diorama, GetDioramaWorkDataPath());
      }
      break;
    case ZR_POSE:
      // With no figure selected, the earlier copy stays as it is. No slot is noted for a pose,
      // because its restart compares none.
      if (const Ref<ZRObj> figure = _edit_page ? _edit_page->GetSelectZRObj() : nullptr)
        figure->CreateZRPose("tmp", -1)->Save(GetFigurePoseWorkDataPath());
      break;
    case GALLERY_DATA:
      if (_gallery_data) {
        const auto gallery = _gallery_data->GetGalleryDataModel();
        NoteSlot(GalleryService::GetGalleryDataPath(gallery->slot_id));
        WriteDocument(gallery, GetGalleryWorkDataPath());
      }
      break;
    default:
      break;
  }
}

// Nobody but the user changes it while he works.
void WorkingDataService::NoteSlot(const std::string& document_path) {
  // The new list holds one hash, or none when the slot has no document. It replaces the old list
  // instead of adding to it: after NoteSaving has made {A, B} and the slot holds B, the list
  // shrinks to {B}.
  std::vector<std::string> known;
  if (const auto text = platform::Storage::ReadFile(document_path)) known.push_back(Util::ConvertMd5(*text));
  // This runs with each temporary save of a diorama or room, so the record is written only when
  // the slot's content has changed.
  if (known == _working_data.known_hash_list) return;
  _working_data.known_hash_list = known;
  SaveKind();
}

// Adds the hash without dropping the older ones. If the slot held A and B is about to be saved,
// the list is {A, B}, so IsItsOwn accepts the slot whether the work is cut off before or after B
// gets there.
void WorkingDataService::NoteSaving(const std::string& room_document) {
  if (!_gallery_data) return;
  _working_data.known_hash_list.push_back(Util::ConvertMd5(room_document));
  SaveKind();
}

void WorkingDataService::Release() {
  _edit_page = nullptr;
  _gallery_data = nullptr;
}

// The hashes go before Setup because Setup is what writes the record. The record turns to NONE
// before the files are deleted, so if this is cut off in between, a leftover file isn't taken for
// work to resume.
void WorkingDataService::Clear() {
  Release();
  _working_data.known_hash_list.clear();
  Setup(NONE, "");
  for (const std::string& path :
       {GetDioramaWorkDataPath(), GetFigurePoseWorkDataPath(), GetGalleryWorkDataPath()})
    SavedText::Delete(path);
}

// ---- At the next start ------------------------------------------------------------------------

void WorkingDataService::KeepPictures() {
  // Pictures are copied to the new names, not moved, so the old files stay for whatever else
  // refers to them.
  const auto gallery = LoadGalleryDataModel();
  if (!gallery) return;
  const std::string folder = GalleryService::GetDioramaThumbnailFolderPath(gallery->slot_id) + "/";
  for (const GalleryItemModel& item : gallery->gallery_item_list) {
    if (!item.zr_diorama_model || !VekPath::IsPlainFileName(item.zr_diorama_model->img_file)) continue;
    // The reference reaches the model behind the item's pointer, so a new name set here is part of
    // the gallery that is written back at the end.
    std::string& name = item.zr_diorama_model->img_file;
    const auto picture = platform::Storage::ReadFile(folder + name);
    const std::string hash = Util::ConvertMd5(picture.value_or(""));
    // The prefix test keeps names from growing at each start: a.png with hash H becomes H_a.png,
    // and next time it already starts with H. The name changes only after the write has succeeded,
    // so a failed one leaves the item with its old picture.
    if (picture && !name.starts_with(hash) &&
        platform::Storage::WriteFile(folder + hash + "_" + name, *picture))
      name = hash + "_" + name;
  }
  WriteDocument(*gallery, GetGalleryWorkDataPath());
}

bool WorkingDataService::ExistsWorkData() const {
  switch (_working_data.data_type) {
    case ZR_DIORAMA:
      return VekPath::FileExists(GetDioramaWorkDataPath());
    case ZR_POSE:
      // A pose also needs its figure's name, because RestartWork opens the editor by it.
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
  const auto text = FilledText("working_restart_confirmation_text",
                               {{"#NAME#", kind == kinds.end() ? "" : GetTextData(kind->second)->text}});

  SimpleDialog& dialog = Resources::Load<Template>("Prefabs/SimpleDialog")->Instantiate<SimpleDialog>(parent);
  const Answer<bool> agrees;
  dialog.OpenDialog(GetTextData("確認"), text, agrees.Gives(false), agrees.Gives(true));
  dialog.ChangeOkButtonText(GetTextData("はい"));
  dialog.ChangeCancelButtonText(GetTextData("いいえ"));
  dialog.TakeButtonsOnly();
  // Held as a reference of its own and tested after the wait, since the dialog may be gone by the
  // time the answer comes.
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
      // The editor is told by a flag to recover the pose. A diorama and a room are given the path
      // of their copy instead.
      return AppRoot::Get().LoadScene(
          "zr_edit", ParamsStr::Write(EditParams{.EDIT_MODE = EDIT_MODE::ZR_FIGURA2,
                                                 .ZR_NAME = _working_data.figure_name,
                                                 .POSE_NAME = ZRPose::s_GetUniqueName(true, "Pose0", -1),
                                                 .SHOULD_RECOVER_WORK_DATA = true}));
    case ZR_DIORAMA:
      return RestartDiorama();
    default:
      AppRoot::Get().LoadScene("Home");
  }
}

// A slot without a document is not its own. RestartGallery therefore asks for the file's existence
// first and keeps an empty slot, while GetSlotToGoOn turns an empty slot into -1.
bool WorkingDataService::IsItsOwn(const std::string& document_path) const {
  const auto text = platform::Storage::ReadFile(document_path);
  return text && std::ranges::count(_working_data.known_hash_list, Util::ConvertMd5(*text)) > 0;
}

namespace {

// Only the beginning of the name has to match, so that a room saved under a longer name is still
// found: "Room" accepts "Room 2", and IsValEqual then decides.
bool IsSavedAs(const GalleryDataModel& gallery, const std::string& path) {
  const auto room = GalleryDataModel::CreateLoad(path);
  return room && room->gallery_name.starts_with(gallery.gallery_name) && room->IsValEqual(gallery);
}

// Saved without a server, it has been moved: its slot has what another device saved meanwhile. -1: it hasn't.
int FindMovedRoom(const GalleryDataModel& gallery) {
  // Slots count from 1 to GALLERY_DATA_CNT inclusive. The room's own slot is left out because the
  // caller has already found a foreign document there.
  for (int slot_id = 1; slot_id <= GalleryService::GALLERY_DATA_CNT; ++slot_id)
    if (slot_id != gallery.slot_id && IsSavedAs(gallery, GalleryService::GetGalleryDataPath(slot_id)))
      return slot_id;
  return -1;
}

// The same where it found no slot.
bool IsWaiting(const GalleryDataModel& gallery) {
  const std::string folder = GalleryService::Instance().GetAsideFolder();
  return std::ranges::any_of(
      VekPath::GetFindFileList(folder, true, ".*\\.json$"),
      [&](const std::string& file) { return IsSavedAs(gallery, folder + "/" + file); });
}

}  // namespace

void WorkingDataService::RestartGallery() {
  const auto gallery = LoadGalleryDataModel();
  if (!gallery || !gallery->interior_save_data) {
    Clear();  // else home would ask again
    return AppRoot::Get().LoadScene("Home");
  }
  int slot_id = gallery->slot_id;
  const std::string saved_path = GalleryService::GetGalleryDataPath(slot_id);
  // Say the room came from slot 3. If 3 is empty or holds a known hash, it goes on there.
  // Otherwise it goes on in the slot that already has the same room, say 5, or else in a free one,
  // and with none free it is put aside.
  if (VekPath::FileExists(saved_path) && !IsItsOwn(saved_path)) {
    slot_id = FindMovedRoom(*gallery);
    if (slot_id == -1) {
      slot_id = GalleryService::GetFreeSlotId();
      if (slot_id == -1) return PutGalleryAside(*gallery);
      // The pictures lie in folders by slot, so they have to be in the new slot before the room
      // opens there. If copying fails, the work isn't cleared and can be resumed later.
      if (!GalleryService::CopyAllImg(gallery->slot_id, slot_id)) return TellOfLittleStorage();
    }
  }
  AppRoot::Get().LoadScene("gallery",
                           ParamsStr::Write(GalleryParams{
                               .GALLERY_JSON_PATH = GetGalleryWorkDataPath(),
                               .GALLERY_SLOT_ID = slot_id,
                               .GALLERY_BASE_ID = gallery->interior_save_data->gallery_base_id,
                               .PUBLISHED_SLOT_ID = GalleryService::Instance().GetSlotIdPublishedGallery()}));
}

void WorkingDataService::PutGalleryAside(const GalleryDataModel& gallery) {
  // A room that already lies aside isn't stored a second time; its name is just put on the list
  // that the user is shown.
  if (IsWaiting(gallery))
    WorkSync::s_waiting_names.push_back(gallery.gallery_name);
  else if (!GalleryService::Instance().SetAside({.slot_num = gallery.slot_id}, GetGalleryWorkDataPath()))
    return TellOfLittleStorage();
  // The copy may go only now that the room lies aside. When storing it fails, the return above
  // keeps the copy.
  Clear();
  CoroutineHandler::StartStaticCoroutine(TellThatItWaits());
}

int WorkingDataService::GetSlotToGoOn(const ZRDiorama::MODEL& diorama) const {
  return IsItsOwn(DioramaSlotService::GetZRDioramaDataPath(diorama.slot_num)) ? diorama.slot_num : -1;
}

void WorkingDataService::RestartDiorama() {
  const ZRDiorama::ModelPtr diorama = LoadZRDioramaModel();
  // The world is chosen before the scene loads. If the copy can't be read, the editor still opens,
  // with an empty name and no slot.
  if (diorama) UserData::Instance()._select_world_id = diorama->world_id;
  AppRoot::Get().LoadScene("zr_edit",
                           ParamsStr::Write(EditParams{.EDIT_MODE = EDIT_MODE::ZR_DIORAMA_EDIT,
                                                       .ZR_DIORAMA_NAME = diorama ? diorama->name : "",
                                                       .ZR_DIORAMA_JSON_PATH = GetDioramaWorkDataPath(),
                                                       .SLOT_NUM = diorama ? GetSlotToGoOn(*diorama) : -1,
                                                       .IS_DIORAMA_PRESET = false,
                                                       .SHOULD_RECOVER_WORK_DATA = false}));
}

ZRDiorama::ModelPtr WorkingDataService::LoadZRDioramaModel() {
  return ZRDiorama::MODEL::CreateLoad(GetDioramaWorkDataPath());
}

std::shared_ptr<GalleryDataModel> WorkingDataService::LoadGalleryDataModel() {
  return ReadSavedRecord<GalleryDataModel>(GetGalleryWorkDataPath());
}

}  // namespace tovrik
