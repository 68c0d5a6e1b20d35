// An exhibition room: the room itself, what is placed in it, and the log of its changes.
#pragma once

#include "src/gallery/GalleryItem.h"
#include "src/gallery/InteriorObjData.h"
#include "src/works/WorkingDataService.h"

namespace tovrik {

class GalleryItem_ZRDiorama;

// A component of the room's page, with which it ends. All its loading is hidden from fingers by the light
// loading panel where it changes the room by itself; pages show that panel for what they wait for.
class GalleryData : public Component, public WorkingDataService::IRoom {
 public:
  using InteriorObjData = tovrik::InteriorObjData;
  using GalleryObjType = GalleryParam::GalleryObjType;
  using ItemList = std::vector<Ref<GalleryItem>>;
  using DocumentPtr = std::shared_ptr<GalleryDataModel>;

  // Takes the places for interior parts from the room object's children, and empties them.
  void Startup(int gallery_base_id, Ref<SceneObject> room, Ref<SceneObject> items_base);

  // ---- The room itself ----
  // The completion also comes when there is no such part.
  void AddLoadInteriorObj(int gallery_obj_id, Action completion = {});
  // In place of what is there of its type.
  void ChangeInteriorObj(int gallery_obj_id, Action completion = {});
  void RemoveInteriorObj_fromGalleryObjType(GalleryObjType type);
  void RemoveInteriorObj(InteriorObjData::Ptr part);
  InteriorObjData::Ptr GetInteriorObjData_fromGalleryObjType(
      GalleryObjType type) const;  // the first, or none
  std::vector<InteriorObjData::Ptr> GetInteriorObjDataList_fromGalleryObjType(GalleryObjType type) const;
  Ref<SceneObject> GetInteriorObjData_ObjParent(GalleryObjType type) const;  // the place; may be none
  Ref<SceneObject> GetInteriorObjData_Obj(GalleryObjType type) const;
  void SetVisible_LayoutArea(bool is_visible);

  // ---- What is placed in it ----
  // They give the new item, or none when it can't be made. It stands in the middle of the room, and isn't
  // seen there if the completion, which gets the same, finds it a place. Await them from the room's page.
  using ItemAction = std::function<void(Ref<GalleryItem>)>;
  TaskOf<Ref<GalleryItem>> AddLoadGalleryItem_fromMGalleryObjModel_IEnumerator(bool is_create_id,
                                                                               GalleryItem::Row row,
                                                                               ItemAction completion = {});
  // Of a saved diorama, by its slot's file.
  TaskOf<Ref<GalleryItem>> AddLoadZRDioaram_IEnumerator(std::string file_path, ItemAction completion = {});
  TaskOf<Ref<GalleryItem>> AddLoadGalleryItem_ZRDioaram_IEnumerator(bool is_create_id,
                                                                    ZRDiorama::ModelPtr model,
                                                                    ItemAction completion = {});
  void DeleteGalleryItem(Ref<GalleryItem> item);
  void AllDeleteGalleryItem();
  const ItemList& GetGalleryItemList() const { return _gallery_item_list; }
  Ref<GalleryItem> GetFindGalleryItem(int unique_id) const;
  int GetGalleryItemCount_forGalleryObjId(int gallery_obj_id) const;
  int GetGalleryItemCount_forDiorama(const std::string& unique_name) const;

  // ---- Questions ----
  int GetCost() const { return GetCost(_gallery_item_list); }
  int GetCost(const ItemList& items) const;  // of a room with these items
  bool IsLayerArea(const GalleryItem& item) const;
  bool IsBoundingCheckOKAll() const;
  // Looks where everything stands, and colours what may not stand there, and the selected item. That is being
  // moved: it gives way to the others.
  void UpdateUI_GalleryItemHitArea(Ref<GalleryItem> selected);
  Vec3 GetLimitPositionForCamera(Vec3 position) const;
  // The middle of a box, as near to a point as it can be within the space for things.
  Vec3 GetNearestInside(Vec3 center, Vec3 half_size) const;

  // ---- To a document and back ----
  // With the position check, without what may not stand where it does.
  DocumentPtr CreateGalleryDataModel(bool is_position_check) const;
  // For work that is cut off: all of it.
  DocumentPtr GetGalleryDataModel() override { return CreateGalleryDataModel(false); }
  std::shared_ptr<InteriorSaveData> CreateInteriorSaveData() const;
  // They end when the room is complete. A file that can't be read leaves it as it is. What can't be loaded
  // stays in the room's documents, so that saving loses none of it.
  Task Load_GalleryData_IEnumerator(std::string file_path);
  Task Load_GalleryData_IEnumerator_fromModel(DocumentPtr document);
  float GetLoadedPart() const;  // of the last document, or of the parts that were asked for: 0 to 1
  // Whether it shows what the document does; none stands for the slot's file.
  bool IsValEqual(const GalleryDataModel* document = nullptr) const;

  // ---- Undo ----
  // Call it after every change: what was undone can't be redone then. An unchanged room does no harm.
  void AddUndoData();
  // One step each, behind the light loading panel. The completion comes when the room shows it.
  void OnUndoAction(Action completion = {});
  void OnRedoAction(Action completion = {});
  bool IsUndoIndexTop() const { return _undo_index <= 0; }  // nothing to undo
  bool IsUndoIndexBottom() const;                           // nothing to redo
  void SetAddUndoAction(Action action) { _add_undo_data_act = std::move(action); }

  int _gallery_base_id = 0;
  int slot_id = 0;
  int cost = 0;      // as the last document had it: GetCost tells the present one
  int max_cost = 0;  // the same
  std::string edit_date;
  std::string gallery_name;
  Ref<SceneObject> _gallery_items_base;  // what is placed stands below
  Vec3 _camera_limit_point{100};

  // ---- No screen calls these ----
  bool Save() const;           // into the slot's file; false and a log line when it can't be written
  void ResetInteriorChange();  // gives back the bundles of all parts that ever stood here
  InteriorObjData::Ptr GetInteriorObjData_fromId(int gallery_obj_id) const;
  // For trying out parts that have no bundle yet: built-in templates, named by their number. None without
  // one.
  static Ref<SceneObject> LoadInteriorParts(int gallery_obj_id, Ref<SceneObject> parent);
  static int GetGalleryObjIdByGameObjectName(const SceneObject& part);  // -1 for other objects
  void RemoveUndoData(int count);                                       // of the newest

 private:
  Task LoadInteriorObj(int gallery_obj_id, Action completion);
  TaskOf<Ref<GalleryItem>> FillFrame(Ref<GalleryItem_ZRDiorama> frame, bool is_create_id,
                                     ZRDiorama::ModelPtr model, ItemAction completion);

  void ResetChange(const GalleryDataModel& document);
  void tmp_SetBaseData_fromGalleryDataMode(const GalleryDataModel& document);
  std::vector<TaskHandle> Apply_InteriorSaveData(const GalleryDataModel& document);
  TaskOf<Ref<GalleryItem>> AddLoad_fromGalleryItemModel_IEnumerator(std::string folder, bool is_create_id,
                                                                    GalleryItemModel entry);
  void SortAs(const GalleryDataModel& document);
  bool IsReuseOK(const GalleryDataModel& document) const;
  void ReuseLoad_GalleryData_fromModel(const GalleryDataModel& document);

  void AddUndoIndex(int steps);
  bool tmp_AddUndoData();  // false: nothing has changed
  Task RestorUndoData_IEnumerator(Action completion);

  ItemList _gallery_item_list;
  std::vector<GalleryItemModel> _missing_item_list;  // of the last document
  std::vector<InteriorObjData::Ptr> _interior_obj_data_list;
  std::vector<InteriorObjData::Ptr> _loading_interior_list;
  size_t _wanted_count = 0;  // parts and things of the last document
  bool _is_layout_area_visible = true;
  std::map<GalleryObjType, Ref<SceneObject>> _base_obj_map;
  std::vector<DocumentPtr> _undo_data_list;  // oldest first
  int _undo_index = 0;                       // the one that the room shows
  Action _add_undo_data_act;
  TaskHandle _restoring;

  ENGINE_DESCRIBE(GalleryData, Component)
};

}  // namespace tovrik
