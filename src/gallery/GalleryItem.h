// What users place in an exhibition room.
#pragma once

#include "engine/graphics/Camera.h"
#include "engine/graphics/Material.h"
#include "engine/physics/Collider.h"
#include "src/content/GalleryTables.h"
#include "src/core/Common.h"
#include "src/works/GalleryDataModel.h"

namespace tovrik {

class GalleryData;

// On the top object of each, below the room's object for them. The room makes and removes them.
class GalleryItem : public Component {
 public:
  using ITEM_TYPE = GalleryParam::ITEM_TYPE;
  using Row = MGalleryObjModelMgr::RowPtr;
  enum class BoundingBoxColor { NONE, BLUE, RED };

  // All colliders that count in a room are on this layer.
  static constexpr const char* LAYER = "GalleryItem";
  // What things are pushed against, by its object's name: other things, floors and walls.
  static constexpr const char* BOUNDING_MESH = "BoundingMesh";

  // ---- Numbers, the same for all rooms: a room's document says where they go on ----
  static int CreateUniqueId() { return _s_unique_id_seed++; }
  static void SetupUniquIdSeed(int seed) { _s_unique_id_seed = seed; }
  static int GetUniquIdSeed() { return _s_unique_id_seed; }

  // ---- What it is ----
  bool IsZRDiorama() const { return _item_type == ITEM_TYPE::ZR_DIORAMA; }
  bool IsWallType() const { return IsInfoParam("WALL"); }
  bool IsFloorType() const { return IsZRDiorama() || IsInfoParam("FLOOR"); }
  bool IsStandType() const { return IsInfoParam("STAND"); }
  bool IsWorksFrameType() const { return IsInfoParam("WORKS_FRAME"); }
  virtual int GetCost() const;

  // ---- To a document and back ----
  virtual GalleryItemModel CreateGalleryItemModel() const;
  // Its number and place. `exhibition_folder` ends with a slash.
  virtual void SetData_fromGalleryItemModel(const GalleryItemModel& entry,
                                            const std::string& exhibition_folder);

  // ---- Where it may stand ----
  // All of it in one of the room's areas, and no diorama in another one that stands well.
  bool IsBoundingCheckOK(const GalleryData& room) const;
  // Looks anew whether it stands well. Red where it may not stand, blue while it is selected, else without a
  // box.
  void UpdateUI_AreaCheck(const GalleryData& room, Ref<GalleryItem> selected);
  void SetSelectColor(BoundingBoxColor color);

  // Where it comes to stand when a box is pushed from `center` along an axis, until it meets a collider whose
  // object has the name. None when there is nothing ahead. What the box's middle is in already lets it pass;
  // what it is less deep in holds it up.
  std::optional<Vec3> GetCalcPos_FitArea(const std::string& collider_name, Vec3 center, Vec3 size,
                                         Vec3 direction) const;
  // The same from where it stands, and moves it there. Out of what it is stuck in, it comes onto that. False:
  // it stays.
  bool UpdatePos_FitArea(const std::string& collider_name, Vec3 direction);
  // For a new thing: as near to a point as there is room for it, on the floor or on what carries others; on
  // the wall ahead, if it belongs there. Where the camera sees all of it, if there is such a place. In a full
  // room it comes to stand in others.
  void SetupGalleryItemPos(const GalleryData& room, const Camera& camera, Vec3 wished);

  // Takes it out of the world. The room's list is the room's: GalleryData::DeleteGalleryItem.
  void Destory();

  int _unique_id = -1;
  ITEM_TYPE _item_type = ITEM_TYPE::NONE;
  Row _m_gallery_obj_model;                // none for dioramas
  Ref<BoxCollider> _bouding_box_col;       // around all of it; may be none
  Ref<Collider> _bouding_col;              // what other things are pushed against; may be none
  Ref<SceneObject> _bounds_check_col_obj;  // the coloured box, while it has one
  // Whether it stood well at the last look: what is red isn't saved.
  bool _is_pos_check_ok = true;

  // ---- No screen calls these ----
  bool IsItemType() const { return IsInfoParam("ITEM"); }

 protected:
  void StartupBase(ITEM_TYPE type, bool is_create_id);
  void FindColliders();

 private:
  struct Landing {
    Vec3 position;
    Ref<SceneObject> ground;
  };
  std::optional<Landing> Push(const std::string& collider_name, Vec3 center, Vec3 size, Vec3 direction) const;
  bool IsFree(const std::string& collider_name, Vec3 center, Vec3 half_size) const;
  bool IsGround(const GalleryData& room, const SceneObject& ground) const;
  bool IsInView(const Camera& camera) const;
  bool IsInfoParam(const std::string& name) const;
  bool IsOwn(const SceneObject& object) const { return object.IsBelow(Owner()); }

  inline static int _s_unique_id_seed = 0;
  BoundingBoxColor _select_bounds_box_color = BoundingBoxColor::NONE;

  ENGINE_DESCRIBE(GalleryItem, Component)
};

}  // namespace tovrik
