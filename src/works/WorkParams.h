// What the pages are told that edit works. They stand here because work that was cut off leads there, too.
#pragma once

#include "src/core/ParamsStr.h"

namespace tovrik {

enum class EDIT_MODE { NONE = -1, ZR_PREVIEW, ZR_EDIT, ZR_DIORAMA_EDIT, ZR_FIGURA2 };
BOOST_DESCRIBE_ENUM(EDIT_MODE, NONE, ZR_PREVIEW, ZR_EDIT, ZR_DIORAMA_EDIT, ZR_FIGURA2)

// Of "zr_edit".
struct EditParams {
  std::optional<tovrik::EDIT_MODE> EDIT_MODE;  // a diorama, or a single figure: ZR_FIGURA2
  // A figure and its pose.
  std::optional<std::string> ZR_NAME;
  std::optional<std::string> POSE_NAME;
  std::optional<bool> IS_PRISET_POSE;  // for whoever reads the text; the name tells it, too
  // A diorama; without a document it's a new one.
  std::optional<std::string> ZR_DIORAMA_NAME;
  std::optional<std::string> ZR_DIORAMA_BG_NAME;  // new ones have the same base, whatever this says
  std::optional<std::string> ZR_DIORAMA_JSON_PATH;
  std::optional<int> SLOT_NUM;
  std::optional<bool> IS_DIORAMA_PRESET;
  std::optional<bool> SHOULD_RECOVER_WORK_DATA;  // the pose comes from the copy of unsaved work
  BOOST_DESCRIBE_CLASS(EditParams, (),
                       (EDIT_MODE, ZR_NAME, POSE_NAME, IS_PRISET_POSE, ZR_DIORAMA_NAME, ZR_DIORAMA_BG_NAME,
                        ZR_DIORAMA_JSON_PATH, SLOT_NUM, IS_DIORAMA_PRESET, SHOULD_RECOVER_WORK_DATA),
                       (), ())
};

// Of "gallery".
struct GalleryParams {
  // One's own room; without a document it's a new one.
  std::optional<std::string> GALLERY_JSON_PATH;
  std::optional<int> GALLERY_SLOT_ID;
  std::optional<int> GALLERY_BASE_ID;
  std::optional<int> PUBLISHED_SLOT_ID;
  // Another user's.
  std::optional<int> TARGET_USER_ID;
  std::optional<std::string> TARGET_USER_NAME;
  BOOST_DESCRIBE_CLASS(GalleryParams, (),
                       (GALLERY_JSON_PATH, GALLERY_SLOT_ID, GALLERY_BASE_ID, PUBLISHED_SLOT_ID,
                        TARGET_USER_ID, TARGET_USER_NAME),
                       (), ())
};

}  // namespace tovrik
