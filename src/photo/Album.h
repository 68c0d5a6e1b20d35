// The entries of the album, and which of them are the user's favourites.
#pragma once

#include "src/core/util/DateTime.h"
#include "src/figure/Screenshot.h"

namespace tovrik {

// A photo; all else is a movie.
struct AlbumEntry {
  std::string MediaPath() const { return Screenshot::GetFilePath(data.GetFileName()); }
  const std::string& Name() const { return data.file_name; }

  PhotographingData data;
  DateTime date;  // the earliest when the record has none
};

class Album {
 public:
  using Entry = std::shared_ptr<const AlbumEntry>;

  // The latest first. Records that are damaged, or speak of other files than their own, are made anew for
  // what lies beside them, or left out.
  static std::vector<Entry> Read();
  // False when it is still there, with all its files.
  static bool Delete(const AlbumEntry& entry);
  // At the app's start: removes what a killed app has saved or deleted by halves.
  static void ClearUp();
};

// Saved with each change.
class AlbumFavorites {
 public:
  void Load();
  bool Contains(const AlbumEntry& entry) const;
  void Add(const AlbumEntry& entry);
  void Remove(const std::vector<Album::Entry>& entries);

 private:
  void Save() const;

  FavoritePhotoData _data;
};

}  // namespace tovrik
