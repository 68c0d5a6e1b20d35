// Dioramas, poses and galleries that the server keeps for the user. `hash_val` stands for all that it has of
// a kind: a load request sends the client's, and each reply brings the new one. The documents
// (`..._obj_data`) are packed on their way up, and plain JSON on their way down. What is saved or deleted
// names the documents that the client knows of its slot, by their hashes: the server leaves any other, and
// answers with an empty `hash_val`. The client's `hash_val` is among them: when other devices have changed
// something since, the new one stands for nothing, so that the next load brings it.
#pragma once

#include "src/net/WebApiMessage.h"

#include <memory>
#include <optional>
#include <vector>

namespace tovrik {

using KnownHashes = std::optional<std::vector<std::string>>;  // none: whatever is there

struct WebApi_HashResponse : WebApiResponse<WebApi_HashResponse> {
  std::string hash_val;
  BOOST_DESCRIBE_CLASS(WebApi_HashResponse, (), (hash_val), (), ())
};

// What the client knows. Of the documents that the server had once, it tells those that it has lost; all
// others that are gone were deleted.
struct WebApi_CompareRequest : WebApiRequest<WebApi_CompareRequest> {
  std::string hash_val;
  std::vector<std::string> confirmed_hash_list;
  BOOST_DESCRIBE_CLASS(WebApi_CompareRequest, (), (hash_val, confirmed_hash_list), (), ())
};

struct WebApi_ZRDioramaSave {
  static constexpr const char* END_POINT = "diorama/save";

  struct ZRDioramaImgSaveData {
    std::string img_base64;
    std::string original_file_name;
    BOOST_DESCRIBE_CLASS(ZRDioramaImgSaveData, (), (img_base64, original_file_name), (), ())
  };
  struct ZRDioramaServerSaveData {
    int slot_id = 0;
    std::string diorama_obj_data;
    ZRDioramaImgSaveData diorama_img_data;
    KnownHashes known_hash_list;

    void SetData(int slot, std::string_view json, ZRDioramaImgSaveData image);
    BOOST_DESCRIBE_CLASS(ZRDioramaServerSaveData, (),
                         (slot_id, diorama_obj_data, diorama_img_data, known_hash_list), (), ())
  };
  struct Request : WebApiRequest<Request> {
    std::vector<ZRDioramaServerSaveData> diorama_data_list;

    // ---- No screen calls these ----
    void SetData(std::vector<ZRDioramaServerSaveData> data) { diorama_data_list = std::move(data); }

    BOOST_DESCRIBE_CLASS(Request, (), (diorama_data_list), (), ())
  };
  using Response = WebApi_HashResponse;
};

struct WebApi_ZRDioramaLoad {
  static constexpr const char* END_POINT = "diorama/load";

  struct ZRDioramaImgLoadData {
    std::string file_path;  // where to get the thumbnail
    std::string original_file_name;
    BOOST_DESCRIBE_CLASS(ZRDioramaImgLoadData, (), (file_path, original_file_name), (), ())
  };
  struct ZRDioramaServerLoadData {
    int slot_id = 0;
    std::string diorama_obj_data;
    std::shared_ptr<ZRDioramaImgLoadData> diorama_img_data;
    BOOST_DESCRIBE_CLASS(ZRDioramaServerLoadData, (), (slot_id, diorama_obj_data, diorama_img_data), (), ())
  };
  using Request = WebApi_CompareRequest;
  struct Response : WebApiResponse<Response> {
    std::string hash_val;
    std::vector<ZRDioramaServerLoadData> diorama_data_list;
    std::vector<std::string> forgotten_hash_list;
    BOOST_DESCRIBE_CLASS(Response, (), (hash_val, diorama_data_list, forgotten_hash_list), (), ())
  };
};

struct WebApi_ZRDioramaDelete {
  static constexpr const char* END_POINT = "diorama/delete";

  struct Request : WebApiRequest<Request> {
    int slot_id = 0;
    KnownHashes known_hash_list;

    void SetData(int slot) { slot_id = slot; }
    BOOST_DESCRIBE_CLASS(Request, (), (slot_id, known_hash_list), (), ())
  };
  using Response = WebApi_HashResponse;
};

// The slots of poses belong to a figure: `item_type` and `item_id` are its key.
struct WebApi_ZRPoseSave {
  static constexpr const char* END_POINT = "pose/save";

  using ZRPoseImgSaveData = WebApi_ZRDioramaSave::ZRDioramaImgSaveData;
  struct ZRPoseServerSaveData {
    int slot_id = 0;
    int item_type = 0;
    int item_id = 0;
    std::string pose_obj_data;
    ZRPoseImgSaveData pose_img_data;
    KnownHashes known_hash_list;

    void SetData(int slot, std::string_view json, ZRPoseImgSaveData image, int type, int id);
    BOOST_DESCRIBE_CLASS(ZRPoseServerSaveData, (),
                         (slot_id, item_type, item_id, pose_obj_data, pose_img_data, known_hash_list), (), ())
  };
  struct Request : WebApiRequest<Request> {
    std::vector<ZRPoseServerSaveData> pose_data_list;

    // ---- No screen calls these ----
    void SetData(std::vector<ZRPoseServerSaveData> data) { pose_data_list = std::move(data); }

    BOOST_DESCRIBE_CLASS(Request, (), (pose_data_list), (), ())
  };
  using Response = WebApi_HashResponse;
};

struct WebApi_ZRPoseLoad {
  static constexpr const char* END_POINT = "pose/load";

  using ZRPoseImgLoadData = WebApi_ZRDioramaLoad::ZRDioramaImgLoadData;
  struct ZRPoseServerLoadData {
    int slot_id = 0;
    int item_type = 0;
    int item_id = 0;
    std::string pose_obj_data;
    std::shared_ptr<ZRPoseImgLoadData> pose_img_data;
    BOOST_DESCRIBE_CLASS(ZRPoseServerLoadData, (),
                         (slot_id, item_type, item_id, pose_obj_data, pose_img_data), (), ())
  };
  using Request = WebApi_CompareRequest;
  struct Response : WebApiResponse<Response> {
    std::string hash_val;
    std::vector<ZRPoseServerLoadData> pose_data_list;
    std::vector<std::string> forgotten_hash_list;
    BOOST_DESCRIBE_CLASS(Response, (), (hash_val, pose_data_list, forgotten_hash_list), (), ())
  };
};

struct WebApi_ZRPoseDelete {
  static constexpr const char* END_POINT = "pose/delete";

  struct Request : WebApiRequest<Request> {
    int slot_id = 0;
    int item_type = 0;
    int item_id = 0;
    KnownHashes known_hash_list;

    void SetData(int slot, int type, int id) {
      slot_id = slot;
      item_type = type;
      item_id = id;
    }
    BOOST_DESCRIBE_CLASS(Request, (), (slot_id, item_type, item_id, known_hash_list), (), ())
  };
  using Response = WebApi_HashResponse;
};

struct WebApi_GallerySave {
  static constexpr const char* END_POINT = "gallery/save";

  struct GalleryImgSaveData {
    int type = 0;
    std::string img_base64;
    std::string original_file_name;
    BOOST_DESCRIBE_CLASS(GalleryImgSaveData, (), (type, img_base64, original_file_name), (), ())
  };
  struct Request : WebApiRequest<Request> {
    int slot_id = 0;
    int is_public = 0;
    std::string gallery_obj_data;
    std::vector<GalleryImgSaveData> gallery_img_data;
    KnownHashes known_hash_list;

    void SetRequest(int slot, bool is_open, std::string_view json, std::vector<GalleryImgSaveData> images);
    BOOST_DESCRIBE_CLASS(Request, (),
                         (slot_id, is_public, gallery_obj_data, gallery_img_data, known_hash_list), (), ())
  };
  struct Response : WebApiResponse<Response> {
    int is_success = 0;
    std::string error_msg;
    std::string hash_val;
    BOOST_DESCRIBE_CLASS(Response, (), (is_success, error_msg, hash_val), (), ())
  };
};

struct WebApi_GalleryLoad {
  static constexpr const char* END_POINT = "gallery/load";

  struct GalleryImgLoadData {
    int type = 0;
    std::string file_path;
    std::string original_file_name;
    BOOST_DESCRIBE_CLASS(GalleryImgLoadData, (), (type, file_path, original_file_name), (), ())
  };
  struct Request : WebApiRequest<Request> {
    int target_user_id = 0;
    BOOST_DESCRIBE_CLASS(Request, (), (target_user_id), (), ())
  };
  struct Response : WebApiResponse<Response> {
    int slot_id = 0;
    int is_public = 0;
    std::string gallery_obj_data;
    std::vector<GalleryImgLoadData> gallery_img_data;
    BOOST_DESCRIBE_CLASS(Response, (), (slot_id, is_public, gallery_obj_data, gallery_img_data), (), ())
  };
};

struct WebApi_GalleryDelete {
  static constexpr const char* END_POINT = "gallery/delete";

  struct Request : WebApiRequest<Request> {
    int slot_id = 0;
    KnownHashes known_hash_list;
    BOOST_DESCRIBE_CLASS(Request, (), (slot_id, known_hash_list), (), ())
  };
  using Response = WebApi_HashResponse;
};

struct WebApi_GalleryCheckDifference {
  static constexpr const char* END_POINT = "gallery/check_difference";

  using Request = WebApi_CompareRequest;
  struct Response : WebApiResponse<Response> {
    std::string hash_val;
    std::vector<WebApi_GalleryLoad::Response> gallery_data_list;
    std::vector<std::string> forgotten_hash_list;
    BOOST_DESCRIBE_CLASS(Response, (), (hash_val, gallery_data_list, forgotten_hash_list), (), ())
  };
};

}  // namespace tovrik
