// Keeps a copy of unsaved work, so that it outlives a crash.
#pragma once

#include "src/core/Host.h"
#include "src/core/Singleton.h"
#include "src/works/GalleryDataModel.h"

namespace tovrik {

// What kind of work is open.
struct WorkingData {
  int data_type = -1;       // a DATA_TYPE
  std::string figure_name;  // that is posed
  // What its slot has had since the work began, by the documents' hashes: anything else came from elsewhere.
  std::vector<std::string> known_hash_list;
  BOOST_DESCRIBE_CLASS(WorkingData, (), (data_type, figure_name, known_hash_list), (), ())
};

// The editor and the exhibition room say when work begins, tell of every change, and clear it when the user
// leaves. What is left at the next start was cut off.
class WorkingDataService : public Singleton<WorkingDataService> {
 public:
  enum DATA_TYPE { NONE = -1, ZR_DIORAMA = 0, ZR_POSE = 1, GALLERY_DATA = 2 };

  class IEdit {
   public:
    virtual ZRDiorama::ModelPtr GetZRDioramaModelForTmpSave() = 0;
    virtual Ref<ZRObj> GetSelectZRObj() = 0;
    virtual void OnSaveTmpData() {}
    virtual bool IsWorkChanged() const { return true; }  // since it was opened; looking around is no work

   protected:
    ~IEdit() = default;
  };
  class IRoom {
   public:
    virtual std::shared_ptr<GalleryDataModel> GetGalleryDataModel() = 0;

   protected:
    ~IRoom() = default;
  };

  void Init();
  // They forget the work before, unless it is resumed: then its copy stays until the new one is written.
  void SetupTmpSaveForDiorama(Host<IEdit> edit, bool is_resumed = false);
  void SetupTmpSaveForFigurePose(Host<IEdit> edit, bool is_resumed = false);
  void SetupTmpSaveForGallery(Host<IRoom> room, bool is_resumed = false);
  void SaveTmpData();
  void NoteSaving(const std::string& room_document);  // it may come into the room's slot from now on
  void Clear();
  // For a page that ends in whatever way: work that wasn't cleared is asked for later.
  void Release();

  // A cut-off room's pictures of dioramas get names of their own: the rooms that the check brings may have
  // others under the same names.
  static void KeepPictures();
  bool ExistsWorkData() const;
  // True: the user wants to go on with it.
  TaskOf<bool> StartWorkingRestartConfirmationDialog(Ref<SceneObject> parent);
  // Where another device has changed its slot meanwhile, a diorama goes on without one, and a room in a free
  // one. With none free, the room waits with those that the next starts find places for.
  void RestartWork();
  int GetSlotToGoOn(const ZRDiorama::MODEL& diorama) const;  // -1: in none

  static std::string GetDioramaWorkDataPath();
  static std::string GetFigurePoseWorkDataPath();
  static std::string GetGalleryWorkDataPath();
  // None when there is none, or a damaged one.
  static ZRDiorama::ModelPtr LoadZRDioramaModel();
  static std::shared_ptr<GalleryDataModel> LoadGalleryDataModel();

  WorkingData _working_data;

 private:
  void Setup(DATA_TYPE type, const std::string& figure_name);
  void Begin(DATA_TYPE type, const std::string& figure_name, Host<IEdit> edit, Host<IRoom> room,
             bool is_resumed);
  void SaveKind() const;
  void NoteSlot(const std::string& document_path);
  bool IsItsOwn(const std::string& document_path) const;  // what it began from, or was saved as
  void RestartGallery();
  void PutGalleryAside(const GalleryDataModel& gallery);
  void RestartDiorama();

  Host<IEdit> _edit_page;
  Host<IRoom> _gallery_data;
};

}  // namespace tovrik
