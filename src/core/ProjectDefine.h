// Numbers and limits that the whole app shares.
#pragma once

#include "engine/base/Math.h"
#include "shared/Limits.h"

#include <cstdint>

// The values of the enumerations stand in master tables, scripts and replies of the server: they never
// change. Numbers without a name may come from there, and keep their value.
namespace tovrik::ProjectDefine {

// Each kind but None has its own number of sources, default volume and file extension further
// down.
enum class SoundType : int32_t { None = 0, Bgm = 1, Se = 2, Voice = 3 };
// The description gives the values their names at run time. As a page parameter, SoundType::Se is
// written as "Se", and both "Se" and "2" are read back as Se. A value that is added to an
// enumeration but not to its description is written as a bare number, and its name can't be read.
BOOST_DESCRIBE_ENUM(SoundType, None, Bgm, Se, Voice)

enum class TicketType : int32_t {
  // The values jump from 2 to 100 and 200, so they can't serve as an index or be counted through.
  None = 0,
  Lotra = 1,
  // A described name is data as well: another spelling here changes the text that ParamsStr writes
  // and accepts for this value.
  Eechange = 2,
  ReleaseKey = 100,
  ContestVotingTicket = 200
};
BOOST_DESCRIBE_ENUM(TicketType, None, Lotra, Eechange, ReleaseKey, ContestVotingTicket)

enum class PointType : int32_t { None = 0, ZR_Point = 1, LotraPoint = 2, MissionPoint = 3 };
BOOST_DESCRIBE_ENUM(PointType, None, ZR_Point, LotraPoint, MissionPoint)

enum class InheritType : int32_t {
  // There is no None here: a value-initialized InheritType is 0 and equals none of these, so a
  // switch needs a way out for it.
  Facebook = 1,
  Google = 2,
  ORV = 3,
  Twitter = 4,
  Instagram = 5,
  Code = 6,
  Apple = 7
};
BOOST_DESCRIBE_ENUM(InheritType, Facebook, Google, ORV, Twitter, Instagram, Code, Apple)

enum class PhotoEffectType : int32_t { PhotoEffect = 1, PhotoFilter = 2 };
// This one starts at 1 too, and 0 has no name.
BOOST_DESCRIBE_ENUM(PhotoEffectType, PhotoEffect, PhotoFilter)

enum class HomeBannerType : int32_t {
  None = 0,
  ShopDetail = 10,
  ShopCategoly = 11,
  Lotra = 20,
  Event = 30,
  OutsideSite = 40,
  Exchange = 50,
  ExchangeTop = 60
};
BOOST_DESCRIBE_ENUM(HomeBannerType, None, ShopDetail, ShopCategoly, Lotra, Event, OutsideSite, Exchange,
                    ExchangeTop)

enum class EventType : int32_t { None = 0, Contest = 1 };
BOOST_DESCRIBE_ENUM(EventType, None, Contest)

enum class TutorialSceneNo : int32_t {
  // The values rise in the order of the list but with gaps, so a scene can be put between two
  // others without changing either, as 51 stands between 50 and 60.
  None = 0,
  Home = 10,
  FigureSelect = 20,
  Figure_ZR_Edit = 30,
  DioramaSelect = 40,
  Diorama_ZR_Edit = 50,
  Diorama_ZR_Edit_AutoCamera = 51,
  Exchange = 60,
  WorldSelect = 70,
  Shop = 80,
  Lotra = 90,
  ItemSale = 100,
  GallerySelect = 110,
  Gallery = 120
};
BOOST_DESCRIBE_ENUM(TutorialSceneNo, None, Home, FigureSelect, Figure_ZR_Edit, DioramaSelect, Diorama_ZR_Edit,
                    Diorama_ZR_Edit_AutoCamera, Exchange, WorldSelect, Shop, Lotra, ItemSale, GallerySelect,
                    Gallery)

enum class ReleaseFunctionLockTarget : int32_t { Galary = 1, Lotra = 2, Num = 3 };
// Num comes after the last target. As targets count from 1, it is 3 for two of them: a loop from
// Galary runs while it is below Num, and an array indexed by target needs Num places.
BOOST_DESCRIBE_ENUM(ReleaseFunctionLockTarget, Galary, Lotra, Num)

enum class TutorialScriptNo : int32_t {
  // This enumeration has no description, so ParamsStr carries it only as a number: HomeFooterGuid
  // goes out as "3", and its name wouldn't be read.
  None = 0,
  TutorialCharaMessage = 1,
  TutorialCharaMessageHide = 2,
  HomeFooterGuid = 3,
  FigureSelectFigureGuid = 4,
  FigureSelectFigureDecisionButtonGuid = 5,
  FigureSelectPoseGuid = 6,
  FigureSelectPoseDecisionButtonGuid = 7,
  Tips = 8,
  FooterMenuGuid = 9,
  DioramaSelectCreateButtonGuid = 10,
  DioramaFigureGuid = 11,
  DioramaPoseGuid = 12,
  DioramaCreateMenuGuid = 13,
  DioramaCreateMenuButtonGuid = 14,
  DioramaShutterButtonGuid = 15,
  DioramaCompleteButtonGuid = 16,
  ExchangeListGuid = 17,
  ExchangePurchaseWait = 18,
  ExchangePurchaseDialogWait = 19,
  DioramaAddButtonGuid = 20,
  SkipButtonShow = 21,
  SkipButtonHide = 22,
  SkipSetData = 23,
  HideGuid = 24,
  GuidPositionType = 25,
  HideArrow = 26,
  HideGuidMask = 27,
  ShowGuidMask = 28,
  // The numbers have holes from here on: 29 has no name, nor have 32 to 35. A number cast to this
  // type may therefore match no case of a switch.
  WorldSelectListGuid = 30,
  WorldSelectPlayButtonGuid = 31,
  DioramaPoseEditGuid = 36,
  DioramaMoveRotateGuid = 37,
  DioramaFigurePlusGuid = 38,
  DioramaCameraGuid = 39,
  DioramaUndoRedoGuid = 40,
  DioramaCreateMenuWindowGuid = 41,
  DioramaDioramaBaseListGuid = 42,
  DioramaNextStepGuid = 43,
  DioramaCameraToggleGuid = 44,
  DioramaStampFilterGuid = 45,
  DioramaSaveLoadGuid = 46,
  DioramaBackButtonGuid = 47,
  DioramaFigureListGuid = 48,
  DioramaHeaderStepGuid = 49,
  UserOperationEnable = 50,
  UserOperationDisable = 51,
  TutorialSkipDialog = 52,
  TutorialPartialEndDialog = 53,
  LotraDetailButtonGuid = 60,
  LotraPointGuid = 61,
  LotraSmallBannerGuid = 62,
  LotraButtonGuid = 63,
  ItemSaleTypeTabGuid = 65,
  HomeHeaderButtonGuid = 70,
  HomeSnsTabGuid = 71,
  HomePostButtonGuid = 72,
  FigureSelectHalfModalGuid = 75,
  FigureSelecPoseReleaseGuid = 76,
  FigureSelecDialogOkButtonGuid = 77,
  FigureSelecReleaseDialogOkButtonGuid = 78,
  FigureArModeButtonGuid = 80,
  FigureShutterModeButtonGuid = 81,
  FigurePoseEditButtonGuid = 82,
  FigureInfoButtonGuid = 83,
  FigureMenuButtonGuid = 84,
  GallerySelectListButtonGuid = 90,
  GallerySelectDeleteButtonGuid = 91,
  GallerySelectGalleryBaseButtonGuid = 92,
  GalleryBackSelectButtonGuid = 95,
  GalleryUploadButtonGuid = 96,
  GallerySaveButtonGuid = 97,
  GalleryAddItemButtonGuid = 98,
  GalleryInteriorPartsChangeButtonGuid = 99,
  UserOperationWait = 100,
  TimeWaitNextScript = 101,
  OtherGuidButtonNextScript = 102,
  AutoViewCameraWorkGuid = 110,
  AutoViewCameraAnimationPlayButtonGuid = 111,
  AutoViewCameraAnimationStopButtonGuid = 112,
  AutoViewShutterCaptureGroupGuid = 113,
  AutoViewEndButtonGuid = 114,
  AutoViewShutterButtonGuid = 115,
  AutoViewCaptureButtonGuid = 116,
  ShopListItemGuid = 117,
  // Far above the other steps, the highest of which is 117, so later ones can be added before it.
  TutorialEnd = 999
};

// An inline constant is one object for the whole program, however many sources include this
// header.
inline constexpr float cam_pinch_in_speed_val = 6.0f;
inline constexpr float cam_pinch_out_speed_val = 6.0f;
// Has to lie within the two limits below: from 60 there are 50 left down to the minimum and 40 up
// to the maximum.
inline constexpr float cam_default_fov = 60.0f;
inline constexpr float cam_max_fov = 100.0f;
inline constexpr float cam_min_fov = 10.0f;
inline constexpr float cam_move_btn_distance = 0.2f;

inline constexpr float gyro_val = 3.0f;
inline constexpr float swung_pow = 0.6f;
inline constexpr float double_tap_interval = 0.5f;  // seconds between two taps

// Clip names have no extension; those are kept by kind further down. As these are plain pointers,
// == between two of them compares addresses, not texts.
inline constexpr const char* default_bgm = "bgm001";  // clips
inline constexpr const char* default_se_ok = "click_003";
// The text has to match the clip's own name, so its spelling can't be changed here alone.
inline constexpr const char* default_se_cansel = "cansel04";
inline constexpr const char* default_se_shutter = "shutter01";

inline constexpr float dof_focus_distance = 5.0f;
inline constexpr float dof_focal_length = 60.0f;
inline constexpr float dof_aperture = 5.0f;

// Counted for each kind by itself, 8 sources in all.
inline constexpr int bgm_max_num = 2;  // sources that play at the same time
inline constexpr int se_max_num = 5;
inline constexpr int voice_max_num = 1;

// Ids are counted by kind: 1 is this music and also the shutter sound, 2 is the editing music and
// also the OK sound. An id says which sound is meant only together with its kind.
inline constexpr int default_bgm_id = 1;
inline constexpr int default_edit_bgm_id = 2;
inline constexpr int default_se_ok_id = 2;
inline constexpr int default_se_cancel_id = 3;
inline constexpr int default_se_shutter_id = 1;
inline constexpr int default_se_slide_id = 104;

// Whole numbers: for a factor from 0 to 1, divide by 100.0f, since 50 / 100 is 0 for ints.
inline constexpr int default_master_volume = 50;  // volumes are 0 to 100
inline constexpr int default_bgm_volume = 50;
inline constexpr int default_se_volume = 50;
inline constexpr int default_voice_volume = 50;

inline constexpr const char* bgm_extension = ".wav";
inline constexpr const char* se_extension = ".wav";
inline constexpr const char* voice_extension = ".mp3";

// 100 stands for a factor of 1; dividing it as an int loses any fraction here too.
inline constexpr int default_camera_speed = 100;  // percent
// An int used as a yes or no; 0 leaves the axes as they are.
inline constexpr int default_camera_vector = 0;   // whether the axes are reversed

inline constexpr int present_box_max = 200;
inline constexpr int zr_edit_figure_controll_help_tips_id = 1001;
inline constexpr int zr_edit_diorama_controll_help_tips_id = 1002;

inline constexpr int tutorial_exchange_shop_item_num = 2;

// OneDateOnlySettingData::GetResetDate ends its day at 03:59:59, the last second before this hour,
// but has those numbers written out. Whoever changes one has to change the other.
inline constexpr int OVER_NEXT_DAY_TIME = 4;  // the hour at which the day of the app changes
inline constexpr int DebugAllWorldId = 999;   // left out of the list of worlds

// Ends in a slash, so a file name can follow directly.
inline constexpr const char* ItemTypeResourcesPath = "Images/Common/ItemType/";
inline constexpr const char* RankResourcesPath = "Images/Common/Rank/";

// A drag tells of movements from this many pixels on, along each axis.
inline const engine::Vec2 drag_margin{1, 1};

// ---- No screen reads these ----
inline constexpr bool is_cam_pinch_rev = false;
inline constexpr float cam_slider_move_distance = 0.5f;
inline constexpr bool is_one_axis_rot = false;
inline constexpr bool is_gyro_rev = true;
inline constexpr bool is_enable_swung = true;
inline constexpr float turntable_speed = 1.0f;
inline constexpr float look_at_zoom_val = 0.5f;
inline constexpr bool is_rotate_with_two_finger = false;
inline constexpr bool is_vibrate = false;
inline constexpr bool is_dof = true;
inline constexpr int mute_text_id = 100;            // master text of the mute state
inline constexpr int time_limit_display_day = 100;  // days
// This and the two slot numbers below take their values from shared constants and follow when
// those change.
inline constexpr int gallery_max_cost = GALLERY_MAX_COST;
inline constexpr int diorama_slot_num = DIORAMA_SLOTS;
inline constexpr int pose_data_slot_num = POSE_SLOTS;  // a figure

}  // namespace tovrik::ProjectDefine
