/*
 * Builds the paths of user files, installed downloads and asset bundles, makes the addresses that
 * downloads come from, and does simple work on files. Init sets both roots from the platform's
 * folders; a path built earlier would start with an empty root. A bundle path passes from a
 * GetABPath function through GetVekAssetsPath, which settles the file name's case, to
 * GetInstallDataPath, which hashes it and puts it under app_data. GetDownloadUrl uses the same
 * GetConvertPath, so one debug setting turns hashing on or off for both sides. Rename, clone and
 * delete answer with a FileStatus and log their failures.
 */
#include "src/core/VekPath.h"

#include "platform/Storage.h"
#include "src/core/BootSetting.h"
#include "src/core/DebugData.h"
#include "src/core/Localization.h"
#include "src/core/VekDbg.h"
#include "src/core/util/UtilHash.h"
#include "src/core/util/UtilText.h"

#include <algorithm>
#include <filesystem>
#include <regex>

namespace tovrik {

namespace fs = std::filesystem;

namespace {

// The functions that split a path look for '/' only, so a path with backslashes has to pass
// through here before it is split.
std::string WithSlashes(std::string path) {
  std::replace(path.begin(), path.end(), '\\', '/');
  return path;
}

// ASCII letters: names of bundles have no others.
std::string LowerCase(std::string text) {
  // The test by range doesn't depend on the locale and leaves the bytes of multi-byte UTF-8
  // characters as they are.
  for (char& letter : text)
    if (letter >= 'A' && letter <= 'Z') letter = static_cast<char>(letter - 'A' + 'a');
  return text;
}

std::string WithLowerCaseName(const std::string& path) {
  // Without a slash rfind gives npos, and npos + 1 wraps round to 0: the whole text is then the
  // name. Folders in front keep their case.
  const size_t name = path.rfind('/') + 1;
  return path.substr(0, name) + LowerCase(path.substr(name));
}

// The model in full or in its light form; developers may force one.
std::string ModelPath(bool is_lite, const std::string& name) {
  // The folder keeps the case of the name and only the file is lowered: a light "Abc" gives
  // "ZR_Data_Lite/Abc/abc".
  return std::string(is_lite ? "ZR_Data_Lite/" : "ZR_Data/") + name + "/" + LowerCase(name);
}

VekPath::FileStatus Fail(const std::string& error, VekPath::FILE_STATUS_CODE status) {
  VekDbg::LogError(error);
  return {"", status};
}

// `title` begins the log line of a success.
VekPath::FileStatus Finish(const std::error_code& error, const std::string& path, const std::string& title) {
  // Takes the error code just as the file operation left it, so nothing else may write to it in
  // between.
  if (error) return Fail("ERORR : " + error.message(), VekPath::FILE_STATUS_CODE::FAILURE);
  VekDbg::Log(title + path);
  return {path, VekPath::FILE_STATUS_CODE::SUCCESS};
}

// The names of what is in a folder and, unless `is_top_only`, below it.
template <class IsWanted>
std::vector<std::string> FindNames(const std::string& base_path, bool is_top_only, IsWanted&& is_wanted) {
  std::vector<std::string> names;
  std::error_code error;
  // A folder that can't be opened sets the error, so the loop never starts and the list is empty.
  // An error on the way ends the walk, and the names found so far are still returned.
  for (fs::recursive_directory_iterator
           entry(base_path, fs::directory_options::skip_permission_denied, error),
       end;
       !error && entry != end; entry.increment(error)) {
    // Only the bare name is kept, so files of the same name in different subfolders appear more
    // than once.
    if (is_wanted(*entry)) names.push_back(entry->path().filename().string());
    // This holds for a single step, as increment allows recursion again, so it has to be repeated
    // for each entry.
    if (is_top_only) entry.disable_recursion_pending();
  }
  return names;
}

}  // namespace

std::string VekPath::Init() {
  const fs::path& data = platform::Storage::DataFolder();
  const fs::path& cache = platform::Storage::CacheFolder();
  // Both roots must be set before the loop below, because GetDataPath puts PersistentDataPath in
  // front of each name.
  PersistentDataPath = WithSlashes((data / "Release").string());
  TemporaryCachePath = WithSlashes((cache / "Release").string());
  // Parents stand before their children: the platform's folders, then "Release" in each, then the
  // folders inside the data root.
  std::vector<std::string> folders{data, cache, PersistentDataPath, TemporaryCachePath};
  for (const char* name : {"app_data", "ZR_Data", "ZR_Diorama_Data", "Tovrik", "TMP_Tovrik", "GalleryData",
                           "temp", "WorkData", "DLWorkData"})
    folders.push_back(GetDataPath(name));
  // Stops at the first folder that fails; those made before it stay.
  for (const std::string& folder : folders)
    if (const std::error_code error = platform::Storage::MakeFolder(folder))
      return folder + "\n" + error.message();
  return "";
}

// ---- Installed downloads ----------------------------------------------------------------------

std::string VekPath::GetConvertPath(const std::string& path) {
  // An empty path stays empty, so that callers get the folder itself and not the hash of nothing.
  if (path.empty() || DebugData::IsOn(&DebugDataModel::_is_disable_hash_data)) return path;
  return Util::ConvertMd5Path(path);
}

std::string VekPath::GetInstallDataPath(const std::string& local_path, LANG_DIR_TYPE lang_dir_type) {
  // The folder is put in front after hashing and so stays readable on disk. Only CMN is told
  // apart: asking for Fr while the app speaks another language gives the folder of that other
  // language.
  const std::string folder =
      lang_dir_type == LANG_DIR_TYPE::CMN ? "common" : LanguageCodes::GetCode(CurrentLanguage());
  return WithSlashes(GetDataPath("app_data/" + folder + "/" + GetConvertPath(local_path)));
}

// Adds no language folder. One that stands in `local_path` is hashed along with the rest, unlike
// in GetDownloadUrl.
std::string VekPath::GetInstallDataPath_Simple(const std::string& local_path) {
  return GetInstallDataPath_SimpleNoHash(GetConvertPath(local_path));
}

std::string VekPath::GetInstallDataPath_SimpleNoHash(const std::string& local_path) {
  return GetDataPath("app_data/" + local_path);
}

std::string VekPath::toProjFilePath(const std::string& file_path) {
  const std::string folder = GetDataPath("app_data/");
  std::string path = file_path;
  // The search goes on from the place of the cut, not behind it, because the erased text has moved
  // the rest forward. Each occurrence goes, not just one at the start.
  for (size_t at = path.find(folder); at != path.npos; at = path.find(folder, at))
    path.erase(at, folder.size());
  return WithSlashes(path);
}

// ---- Asset bundles ----------------------------------------------------------------------------

std::string VekPath::GetVekAssetsPath(const std::string& local_path) {
  // Slashes and case must be settled before the hash, since a different spelling would give a
  // different hash. "ZR_Data\Abc\Pose" becomes "ab/android/ZR_Data/Abc/pose", and that text is
  // hashed.
  return GetInstallDataPath(GetDownloadAssetsPath(WithLowerCaseName(WithSlashes(local_path))));
}

std::string VekPath::GetVekAssetsPath_Lang(const std::string& local_path) {
  // The language code is part of the hashed text here, and the file still lies under "common",
  // because GetInstallDataPath gets no language type.
  return GetInstallDataPath(LanguageCodes::GetCode(CurrentLanguage()) + "/" +
                            GetDownloadAssetsPath(WithLowerCaseName(WithSlashes(local_path))));
}

// Nothing is changed in `folder` before the hash, so it needs forward slashes and the same case as
// in the paths of its bundles.
std::string VekPath::GetVekAssetsDirPath(const std::string& folder) {
  return GetInstallDataPath(GetDownloadAssetsPath(folder + "/"));
}

std::string VekPath::GetABPath_Obj(const std::string& package_name) {
  // Full model unless the debug setting forces the light one. GetABPath_LiteObj is the mirror
  // image: light unless the full one is forced.
  return GetVekAssetsPath(ModelPath(DebugData::IsOn(&DebugDataModel::_is_force_lite_model), package_name));
}

std::string VekPath::GetABPath_LiteObj(const std::string& package_name) {
  return GetVekAssetsPath(ModelPath(!DebugData::IsOn(&DebugDataModel::_is_force_hi_model), package_name));
}

std::string VekPath::GetABPath_Pose(const std::string& package_name) {
  return GetVekAssetsPath("ZR_Data/" + package_name + "/pose");
}

std::string VekPath::GetABPath_PoseFunnel(const std::string& package_name) {
  return GetVekAssetsPath("ZR_Data/" + package_name + "/posefunnel");
}

std::string VekPath::GetABPath_GalleryItem(const std::string& model_name) {
  return GetVekAssetsPath("GalleryItem/" + LowerCase(model_name));
}

std::string VekPath::GetABPath_Stamp(int stamp_id) {
  return GetVekAssetsPath("stamp/" + Util::Digits(stamp_id, 6));
}

std::string VekPath::GetABPath_ItemIcon(const std::string& icon_name) {
  return GetVekAssetsPath("item_icon/" + icon_name);
}

std::string VekPath::GetABPath_ItemIconLarge(const std::string& icon_name) {
  return GetVekAssetsPath("item_icon_large/" + icon_name);
}

std::string VekPath::GetABPath_ItemIconSmall(const std::string& icon_name) {
  return GetVekAssetsPath("item_icon_small/" + icon_name);
}

// The folder has no effect on the result; only the name counts.
std::string VekPath::Test_GetAssetsPath_Local(const std::string&, const std::string& name) {
  return "ZR_Data_old/" + LowerCase(name);
}

std::string VekPath::GetDownloadAssetsPath(const std::string& local_path) {
  return "ab/" + GetBuildTargetString() + "/" + local_path;
}

std::string VekPath::GetDownloadUrl(const std::string& local_path, bool, bool is_aleady_hashed_path) {
  // Splits off a first segment only if it names a language or the common folder. If "common" is
  // accepted as one, "common/ab/x" splits at 7 into "common/" and "ab/x", and only "ab/x" is
  // hashed. This matches the installed layout, where that folder is in clear too.
  const size_t slash = local_path.find('/');
  const bool has_language =
      slash != local_path.npos && LanguageCodes::IsLangAndCmnDir(local_path.substr(0, slash));
  const size_t split = has_language ? slash + 1 : 0;
  const std::string language = local_path.substr(0, split);
  const std::string rest = local_path.substr(split);
  const std::string path = "/" + BootSettingData::GetHash_or_Normal_Folder() + "/" + language +
                           (is_aleady_hashed_path ? rest : GetConvertPath(rest));

  const BootSettingData& servers = BootSetting::Data();
  // Local data takes the place of the server with the same path behind it. The folder is made
  // absolute because a file address can't be relative.
  if (servers.IsUseLocalData())
    return "file:///" + fs::absolute(servers.GetUseLocalDataPath()).string() + path;
  return servers.GetDataServerUrl() + path;
}

// ---- Files ------------------------------------------------------------------------------------

bool VekPath::ExistFile(const std::string& path) {
  // The overloads with an error code don't throw: a path that can't be examined counts as not
  // there. Folders give false as well.
  std::error_code error;
  return fs::exists(path, error) && !fs::is_directory(path, error);
}

std::string VekPath::GetFileExtension(const std::string& path) {
  const std::string name = GetFileName(path);
  const size_t dot = name.rfind('.');
  // A name without a dot, or with one only at its end, has no extension. "a.tar.gz" gives ".gz".
  return dot == name.npos || dot + 1 == name.size() ? "" : name.substr(dot);
}

std::string VekPath::GetDirectoryUpPath(const std::string& path) {
  const size_t slash = path.rfind('/');
  // A file directly under the root gives "", so that adding "/" and a name leads back to the root.
  return slash == path.npos ? "" : path.substr(0, slash);
}

std::string VekPath::GetFileName(const std::string& path) {
  return path.substr(path.rfind('/') + 1);
}

std::string VekPath::GetFileNameWithoutExtension(const std::string& path) {
  const std::string name = GetFileName(path);
  // Cuts at the last dot; without one, npos makes substr return the whole name.
  return name.substr(0, name.rfind('.'));
}

bool VekPath::IsPlainFileName(const std::string& name) {
  // The length 3 is needed: without it the string would end before its zero character, and names
  // containing one would pass.
  return !name.empty() && name != "." && name != ".." &&
         name.find_first_of(std::string("/\\\0", 3)) == name.npos;
}

bool VekPath::CreateDirPath(const std::string& path, bool is_last_path_ignoring) {
  std::string whole = WithSlashes(path);
  if (is_last_path_ignoring) whole = GetDirectoryUpPath(whole);
  std::string folder;
  // Makes one level at a time, from the root down: "/a//b" gives "/a", then "/a/b". Empty segments
  // are passed over. Since each segment gets a "/" in front, the path is read as absolute.
  for (size_t at = 0; at < whole.size();) {
    const size_t end = std::min(whole.find('/', at), whole.size());
    const std::string segment = whole.substr(at, end - at);
    at = end + 1;
    if (segment.empty()) continue;
    folder += "/" + segment;
    // A file in the way must be caught before create_directory, to log the clear reason. Levels
    // made before it stay.
    if (ExistFile(folder)) {
      VekDbg::LogError("作りたいフォルダと同名ファイルがあるので作成失敗:" + folder);
      return false;
    }
    std::error_code error;
    if (fs::is_directory(folder, error)) continue;
    VekDbg::Log("CreateDirPath create Dir =" + folder);
    fs::create_directory(folder, error);
    if (error) {
      VekDbg::LogError("ERORR : " + error.message());
      return false;
    }
  }
  return true;
}

VekPath::FileStatus VekPath::FileRename(const std::string& file_path, const std::string& new_file_name) {
  const std::string path = WithSlashes(file_path);
  if (!ExistFile(path))
    return Fail("The file to be renamed was not found : " + path, FILE_STATUS_CODE::NOT_FOUND);
  if (new_file_name.empty())
    return Fail("The file name after the change is not set.", FILE_STATUS_CODE::INPUT_VALUE_DEFICIENCY);
  const std::string new_path = GetDirectoryUpPath(path) + "/" + new_file_name + GetFileExtension(path);
  // The check comes first because fs::rename may replace an existing file without an error. The
  // present name counts as taken too.
  if (ExistFile(new_path))
    return Fail("The file name already exists : " + new_path, FILE_STATUS_CODE::INPUT_VALUE_DEFICIENCY);
  std::error_code error;
  fs::rename(path, new_path, error);
  return Finish(error, new_path, "rename_file_path : ");
}

VekPath::FileStatus VekPath::FileClone(const std::string& file_path, const std::string& target_folder_path) {
  const std::string path = WithSlashes(file_path);
  if (!ExistFile(path))
    return Fail("Could not find the file to duplicate : " + path, FILE_STATUS_CODE::NOT_FOUND);

  std::string folder = WithSlashes(target_folder_path);
  while (folder.ends_with('/')) folder.pop_back();
  std::string copy;
  if (folder.empty()) {
    folder = GetDirectoryUpPath(path);
  } else {
    // The result can be left aside: if the folder is missing, copy_file below fails and Finish
    // reports it.
    CreateDirPath(folder, false);
    copy = folder + "/" + GetFileName(path);
  }
  std::error_code error;
  // Without a target folder `copy` is still empty, which forces a first round, so "b.txt" gives
  // "b（1）.txt" beside it. With a folder the plain name is tried first. fs::exists is used so that
  // a folder of that name counts as taken too.
  for (int n = 1; copy.empty() || fs::exists(copy, error); ++n)
    copy = folder + "/" + GetFileNameWithoutExtension(path) + "（" + std::to_string(n) + "）" +
           GetFileExtension(path);
  fs::copy_file(path, copy, error);
  return Finish(error, copy, "clone_file_path : ");
}

VekPath::FileStatus VekPath::FileDelete(const std::string& file_path) {
  const std::string path = WithSlashes(file_path);
  if (!ExistFile(path))
    return Fail("The file to be deleted was not found : " + path, FILE_STATUS_CODE::NOT_FOUND);
  std::error_code error;
  fs::remove(path, error);
  if (error) return Fail("ERORR : " + error.message(), FILE_STATUS_CODE::FAILURE);
  // Success has an empty path as well, so callers must look at status_code.
  return {};
}

std::vector<std::string> VekPath::GetFindFileList(const std::string& base_path, bool is_top_only,
                                                  const std::string& regex_pattern) {
  // A malformed pattern throws std::regex_error. The pattern may match anywhere in the name, so
  // "^" and "$" are needed to cover all of it.
  const std::regex pattern(regex_pattern);
  return FindNames(base_path, is_top_only, [&](const fs::directory_entry& entry) {
    return !entry.is_directory() && std::regex_search(entry.path().filename().string(), pattern);
  });
}

std::vector<std::string> VekPath::GetFindFileList(const std::string& base_path, bool is_top_only,
                                                  const std::vector<std::string>& exclusion_word_ary) {
  return FindNames(base_path, is_top_only, [&](const fs::directory_entry& entry) {
    return !entry.is_directory() &&
           !Util::IsContainsStrAry(entry.path().filename().string(), exclusion_word_ary);
  });
}

// The exclusion words filter the result, not the walk: folders below an excluded one are still
// visited and may be listed.
std::vector<std::string> VekPath::GetFindDirectoryList(const std::string& base_path, bool is_top_only,
                                                       const std::vector<std::string>& exclusion_word_ary) {
  return FindNames(base_path, is_top_only, [&](const fs::directory_entry& entry) {
    return entry.is_directory() &&
           !Util::IsContainsStrAry(entry.path().filename().string(), exclusion_word_ary);
  });
}

// Numbering starts at 1 even if the plain name is free. With "b(1).txt" present, "b.txt" gives
// "b(2)"; nothing is created, so the name is free only at the time of the call.
std::string VekPath::GetNumberedFilename(const std::string& file_path) {
  const std::string path = WithSlashes(file_path);
  for (int n = 1;; ++n) {
    const std::string name = GetFileNameWithoutExtension(path) + "(" + std::to_string(n) + ")";
    if (!ExistFile(GetDirectoryUpPath(path) + "/" + name + GetFileExtension(path))) return name;
  }
}

}  // namespace tovrik
