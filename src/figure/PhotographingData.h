// What is known of a photo or movie in the album: how it was taken, and what it shows.
#pragma once

#include "engine/data/Json.h"

#include <string>
#include <vector>

namespace tovrik {

class CopyrightBuilder;

struct PhotographingZRData {
  int zr_package_id = 0;
  std::vector<int> zr_parts_id_list;  // that it used
  BOOST_DESCRIBE_CLASS(PhotographingZRData, (), (zr_package_id, zr_parts_id_list), (), ())
};

// All objects of a type.
struct PhotographingFilterData {
  int zr_type = 0;
  std::vector<PhotographingZRData> zr_data_list;
  BOOST_DESCRIBE_CLASS(PhotographingFilterData, (), (zr_type, zr_data_list), (), ())
};

struct DecorationData {
  int filter_id = 0;
  std::vector<int> stamp_id_list;
  BOOST_DESCRIBE_CLASS(DecorationData, (), (filter_id, stamp_id_list), (), ())
};

// The side record, beside the picture.
struct PhotographingData {
  struct TextDataForAppSNS {
    std::vector<std::string> _seriesTextList;
    std::vector<std::string> _titleTextList;
    std::vector<std::string> _nameTextList;
  };

  std::string GetFileName() const { return file_name + extension; }
  bool IsArMode() const { return is_ar_mode == 1; }
  bool IsBackCamMode() const { return is_back_cam_mode == 1; }
  bool IsPhotoData() const;
  bool IsMovie() const;

  // The hashtags of all that it shows, sorted, each once and added to the list; and the copyright lines.
  static void PickupTextDataFormPhoto(const PhotographingData& photo, std::vector<std::string>& hashtags,
                                      CopyrightBuilder& copyrights);

  std::string file_name;  // without extension
  std::string extension;  // with its dot
  std::string photographing_date;
  int is_diorama_mode = 0;
  int is_ar_mode = 0;
  int is_back_cam_mode = 0;
  bool is_uploaded_sns = false;
  int world_id = -1;
  std::vector<PhotographingFilterData> photographing_filter_data_list;
  DecorationData decoration_data;
  BOOST_DESCRIBE_CLASS(PhotographingData, (),
                       (file_name, extension, photographing_date, is_diorama_mode, is_ar_mode,
                        is_back_cam_mode, is_uploaded_sns, world_id, photographing_filter_data_list,
                        decoration_data),
                       (), ())

  // ---- No screen calls these ----
  bool IsDioramaMode() const { return is_diorama_mode == 1; }
  // Names, each once.
  static TextDataForAppSNS PickupTextDataForAppSNS(const PhotographingData& photo);
};

// What was known of a photo before: the figure in it.
struct ScreenshotData {
  std::string zr_name;
  BOOST_DESCRIBE_CLASS(ScreenshotData, (), (zr_name), (), ())
};

}  // namespace tovrik
