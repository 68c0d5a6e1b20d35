// Where the app keeps its files, and where downloads come from.
#pragma once

#include <string>
#include <vector>

namespace tovrik {

class VekPath {
 public:
  // The common folder, or one of a language.
  enum class LANG_DIR_TYPE { CMN = 0, Jp, En, Fr, De, Ko, Zh_TW, Es };
  enum class FILE_STATUS_CODE { SUCCESS = 0, FAILURE, NOT_FOUND, IS_EXISTS, INPUT_VALUE_DEFICIENCY };

  // What a file operation gives: the resulting path, empty when it failed.
  struct FileStatus {
    std::string file_path;
    FILE_STATUS_CODE status_code = FILE_STATUS_CODE::SUCCESS;
  };

  inline static std::string PersistentDataPath;  // the root of all user files and installed downloads
  inline static std::string TemporaryCachePath;

  // Before any other call: sets both roots and makes the folders. Gives the first that can't be used, and
  // why; empty when all can.
  static std::string Init();

  // ---- User files ----
  static std::string GetDataPath(const std::string& local_path) {
    return PersistentDataPath + "/" + local_path;
  }
  static const std::string& GetDataDirPath() { return PersistentDataPath; }
  // Not in the cache: it must last as long as the app needs it.
  static std::string GetTemporaryDirPath() { return GetDataPath("temp"); }
  static std::string GetBuildTargetString() { return "android"; }

  // ---- Installed downloads; every segment of their paths is hashed ----
  static std::string GetConvertPath(const std::string& path);
  // Any type but CMN means the language that the app speaks now.
  static std::string GetInstallDataPath(const std::string& local_path,
                                        LANG_DIR_TYPE lang_dir_type = LANG_DIR_TYPE::CMN);
  static std::string GetInstallDataPath_Simple(const std::string& local_path);
  static std::string GetInstallDataPath_SimpleNoHash(const std::string& local_path);
  static std::string toProjFilePath(const std::string& file_path);

  // ---- Asset bundles; the file name counts in lower case ----
  static std::string GetVekAssetsPath(const std::string& local_path);
  static std::string GetABDataPath(const std::string& local_path) { return GetVekAssetsPath(local_path); }
  static std::string GetABPath_Obj(const std::string& package_name);
  static std::string GetABPath_LiteObj(const std::string& package_name);
  static std::string GetABPath_Pose(const std::string& package_name);
  static std::string GetABPath_PoseFunnel(const std::string& package_name);
  static std::string GetABPath_GalleryItem(const std::string& model_name);
  static std::string GetABPath_Stamp(int stamp_id);
  static std::string GetABPath_ItemIcon(const std::string& icon_name);
  // The name of an asset inside a bundle.
  static std::string GetABResourcesPath(const std::string& path) {
    return "Assets/AssetBundleResources/" + path;
  }
  static std::string GetDownloadAssetsPath(const std::string& local_path);

  // Where a file is downloaded from. A language folder in front stays in clear.
  static std::string GetDownloadUrl(const std::string& local_path, bool common_flg = false,
                                    bool is_aleady_hashed_path = false);

  // ---- Files ----
  static bool ExistFile(const std::string& path);
  static bool FileExists(const std::string& file_path) { return ExistFile(file_path); }
  static std::string GetFileExtension(const std::string& path);  // with its dot
  static std::string GetDirectoryUpPath(const std::string& path);
  static std::string GetFileName(const std::string& path);
  static std::string GetFileNameWithoutExtension(const std::string& path);
  // Whether a name that came from elsewhere stays in the folder that it is put into.
  static bool IsPlainFileName(const std::string& name);
  // False and an error line when a file is in the way. `is_last_path_ignoring`: the last segment is a file's
  // name.
  static bool CreateDirPath(const std::string& path, bool is_last_path_ignoring);

  static FileStatus FileDelete(const std::string& file_path);

  // Names without folders. Missing folders give empty lists.
  static std::vector<std::string> GetFindFileList(const std::string& base_path, bool is_top_only,
                                                  const std::string& regex_pattern);
  static std::vector<std::string> GetFindFileList(const std::string& base_path, bool is_top_only,
                                                  const std::vector<std::string>& exclusion_word_ary);
  static std::vector<std::string> GetFindDirectoryList(
      const std::string& base_path, bool is_top_only,
      const std::vector<std::string>& exclusion_word_ary = {});
  // The first free "name(1)", "name(2)" ..., without folder and extension.
  static std::string GetNumberedFilename(const std::string& file_path);

  // ---- No screen calls these ----
  static std::string GetCachePath(const std::string& local_path) {
    return TemporaryCachePath + "/" + local_path;
  }
  // Seen from the platform's own folders.
  static std::string GetTemporaryPeristentDataPath(const std::string& local_path) {
    return ROOT_NAME + local_path;
  }
  static std::string GetDbgDataPath(const std::string& local_path) { return GetDataPath(local_path); }
  static std::string GetTemporaryCachePath(const std::string& local_path) { return ROOT_NAME + local_path; }
  static std::string CreateWinMaxPath(const std::string& path) { return path; }
  static std::string GetVekAssetsPath_Lang(const std::string& local_path);
  static std::string GetVekAssetsDirPath(const std::string& folder);
  static std::string GetABDataPath_Lang(const std::string& local_path) {
    return GetVekAssetsPath_Lang(local_path);
  }
  static std::string GetABPath_ItemIconLarge(const std::string& icon_name);
  static std::string GetABPath_ItemIconSmall(const std::string& icon_name);
  static std::string GetZRPoseJsonName(const std::string& pose_name) { return pose_name + ".json"; }
  // Where the first trial figures lay. They had no folders of their own.
  static std::string Test_GetAssetsPath(const std::string& folder, const std::string& name) {
    return GetVekAssetsPath(Test_GetAssetsPath_Local(folder, name));
  }
  static std::string Test_GetAssetsPath_Local(const std::string& folder, const std::string& name);
  static std::string Test_GetPath_Name(const std::string& name) { return name; }
  // The new name comes without extension.
  static FileStatus FileRename(const std::string& file_path, const std::string& new_file_name);
  // Never overwrites: copies are numbered. Without a folder it lies beside the file.
  static FileStatus FileClone(const std::string& file_path, const std::string& target_folder_path = "");

 private:
  inline static const std::string ROOT_NAME = "Release/";
};

}  // namespace tovrik
