// The files of what users save in numbered slots: a document, and its picture of the same name beside it.
#pragma once

#include "src/core/Basics.h"
#include "src/net/WebApi_UserContent.h"

namespace tovrik {

class SlotFiles {
 public:
  using Writer = std::function<bool(const std::string& path)>;

  static std::string GetImagePath(const std::string& document_path);
  static bool IsPicture(std::string_view bytes);  // one that can be shown, to its last row
  static bool HasPicture(const std::string& path);
  static bool HaveAllPictures(const std::vector<std::string>& paths);

  // Both, or neither: false when one of them can't be written, and the slot has what it had. They are written
  // elsewhere, under their own names, and come into their places once both are whole.
  static bool Save(const std::string& document_path, const Writer& write_picture,
                   const Writer& write_document);
  // Ends what a killed app has begun so. True when the slot has got something new.
  static bool FinishSave(const std::string& document_path);

  // For the server, as Base64. Names of pictures stand in documents, which may come from elsewhere: one that
  // leads out of the folder counts as missing, and what is missing is sent as "".
  static std::string ReadImage_Base64(const std::string& folder, const std::string& file_name);
  // A document's picture as it is sent.
  static WebApi_ZRDioramaSave::ZRDioramaImgSaveData ReadImage(const std::string& document_path);
};

// Pictures that are fetched all at once. One that the server hasn't got stays empty; the user is asked to try
// again after other failures.
class PictureDownloads {
 public:
  using Bytes = std::shared_ptr<const std::string>;

  Bytes Start(const std::string& url);
  bool IsEnd() const;

 private:
  std::vector<TaskHandle> _tasks;
};

}  // namespace tovrik
