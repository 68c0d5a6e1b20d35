/*
 * Opens a zip archive from a stream, lists its entries and loads assets from them by name. Open
 * does this on the calling thread; OpenAsync leaves it to a job that also decodes plain data ahead
 * and queues the outcome, which Deliver marks as done in a later frame step. Loads end in
 * LoadEntryAs, which remembers assets by weak pointers, so one is shared while somebody holds it
 * and read again afterwards. Names are compared in folded form, while reading goes by the entry's
 * index in the archive.
 */
#include "engine/assets/Bundle.h"

#include "engine/base/FrameHook.h"
#include "engine/base/Log.h"
#include "engine/base/Workers.h"

#include <zip.h>

#include <array>
#include <deque>
#include <mutex>

namespace engine {

// Shared by the request and the job that opens the bundle. The job fills in the first three fields
// before it queues this under the lock; is_done is set only in Deliver, so whoever sees it set
// finds the rest complete.
struct BundleOpening {
  std::shared_ptr<Bundle> bundle;
  std::string fault;
  size_t decoded = 0;  // bytes
  bool is_done = false;
};

namespace {

// Far beyond what any real bundle needs; they stop archives that were made to fill the memory.
constexpr zip_int64_t MOST_ENTRIES = 100'000;
constexpr size_t LARGEST_ENTRY = size_t{256} << 20;

// Who opens a bundle of more than this wants only some of it.
constexpr size_t MOST_AHEAD = size_t{4} << 20;
// Of what workers have decoded, as objects are built from it and the GPU gets it in the same frame.
constexpr size_t MOST_A_FRAME = size_t{1} << 20;

constexpr std::string_view TEMPLATE_ENDING = ".prefab";

// Changes ASCII letters only and never the length, so a position in the folded text fits the
// original too.
std::string Folded(std::string_view text) {
  std::string folded(text);
  for (char& c : folded)
    if (c >= 'A' && c <= 'Z') c = static_cast<char>(c - 'A' + 'a');
  return folded;
}

// The key without the class's ending; none when it has another.
std::optional<std::string_view> StemFor(std::string_view folded_key, const AssetType& type) {
  for (const std::string& ending : type.endings)
    if (folded_key.ends_with(ending)) return folded_key.substr(0, folded_key.size() - ending.size());
  return std::nullopt;
}

// The match has to begin at a folder's edge: "hero.png" is the end of "art/hero.png" but not of
// "art/superhero.png".
bool IsEndOf(std::string_view name, std::string_view key) {
  return key.ends_with(name) && (key.size() == name.size() || key[key.size() - name.size() - 1] == '/');
}

// The archive library's view of a stream.
struct StreamSource {
  std::unique_ptr<ReadStream> stream;
  uint64_t position = 0;
  zip_error_t error{};

  zip_int64_t Run(void* data, zip_uint64_t size, zip_source_cmd_t command) {
    switch (command) {
      case ZIP_SOURCE_SUPPORTS:
        return zip_source_make_command_bitmap(ZIP_SOURCE_OPEN, ZIP_SOURCE_READ, ZIP_SOURCE_CLOSE,
                                              ZIP_SOURCE_STAT, ZIP_SOURCE_ERROR, ZIP_SOURCE_FREE,
                                              ZIP_SOURCE_SEEK, ZIP_SOURCE_TELL, -1);
      case ZIP_SOURCE_OPEN:
        position = 0;
        stream->Seek(0);
        return 0;
      case ZIP_SOURCE_CLOSE:
        return 0;
      case ZIP_SOURCE_READ: {
        const size_t read = stream->Read(data, size);
        position += read;
        return static_cast<zip_int64_t>(read);
      }
      case ZIP_SOURCE_SEEK: {
        const zip_int64_t to = zip_source_seek_compute_offset(position, stream->Length(), data, size, &error);
        if (to < 0) return -1;
        position = static_cast<uint64_t>(to);
        stream->Seek(position);
        return 0;
      }
      case ZIP_SOURCE_TELL:
        return static_cast<zip_int64_t>(position);
      case ZIP_SOURCE_STAT: {
        auto* stat = static_cast<zip_stat_t*>(data);
        zip_stat_init(stat);
        stat->size = stream->Length();
        stat->valid = ZIP_STAT_SIZE;
        return sizeof *stat;
      }
      case ZIP_SOURCE_ERROR:
        return zip_error_to_data(&error, data, size);
      default:
        zip_error_set(&error, ZIP_ER_OPNOTSUPP, 0);
        return -1;
    }
  }

  static zip_int64_t Call(void* self, void* data, zip_uint64_t size, zip_source_cmd_t command) {
    auto* source = static_cast<StreamSource*>(self);
    // The library's last call for this source, which ends the ownership that Read handed over.
    if (command == ZIP_SOURCE_FREE) {
      delete source;
      return 0;
    }
    // An exception must not pass through the C library, so it becomes an error that the library
    // can fetch with ZIP_SOURCE_ERROR.
    try {
      return source->Run(data, size, command);
    } catch (const std::exception& error) {
      Log::Error(std::string("a stream failed: ") + error.what());
      zip_error_set(&source->error, ZIP_ER_READ, 0);
      return -1;
    }
  }
};

std::mutex opened_lock;
std::deque<std::shared_ptr<BundleOpening>> opened;  // the work is done, but nobody knows yet

void Deliver() {
  std::vector<std::shared_ptr<BundleOpening>> delivered;
  {
    const std::lock_guard guard(opened_lock);
    for (size_t size = 0; !opened.empty(); opened.pop_front()) {
      size += opened.front()->decoded;
      // At least one goes through, however large. Of three with 0.4 MiB each, two come in this
      // frame, and the third, which would make 1.2, stays queued for the next.
      if (!delivered.empty() && size > MOST_A_FRAME) break;
      delivered.push_back(opened.front());
    }
  }
  for (const auto& opening : delivered) {
    opening->is_done = true;
    if (!opening->fault.empty()) Log::Error(opening->fault);
  }
}

const FrameHook FRAME_START(FrameStep::Input, &Deliver);
const FrameHook SHUTDOWN(FrameStep::Shutdown, [] {
  // Has to come first: the clear takes no lock, and a job that ended later would add to the queue
  // again.
  FinishWork();
  opened.clear();
});

}  // namespace

bool BundleRequest::IsDone() const {
  return _opening->is_done;
}

std::shared_ptr<Bundle> BundleRequest::Result() const {
  // Null both while the work goes on and after a failure; IsDone tells them apart. Until then the
  // worker may still be writing the pointer, so it isn't touched.
  return IsDone() ? _opening->bundle : nullptr;
}

void Bundle::CloseArchive::operator()(zip* archive) const {
  // Closes the archive without writing anything back.
  zip_discard(archive);
}

std::shared_ptr<Bundle> Bundle::Open(std::unique_ptr<ReadStream> stream, const std::string& name) {
  try {
    return Read(std::move(stream), name);
  } catch (const std::exception& error) {
    Log::Error(error.what());
    return nullptr;
  }
}

std::shared_ptr<Bundle> Bundle::Read(std::unique_ptr<ReadStream> stream, const std::string& name) {
  const auto fail = [&](const std::string& reason) {
    throw std::runtime_error(name + " can't be read as a bundle: " + reason);
  };
  if (!stream) fail("there is no such file");
  if (stream->Length() == 0) fail("the file is empty");  // the library would take it for a new archive

  auto source_data = std::make_unique<StreamSource>();
  source_data->stream = std::move(stream);
  zip_error_t error;
  zip_error_init(&error);
  zip_source_t* source = zip_source_function_create(&StreamSource::Call, source_data.get(), &error);
  if (source == nullptr) fail(zip_error_strerror(&error));
  source_data.release();  // the source's from here on

  auto bundle = std::make_shared<Bundle>();
  bundle->_name = name;
  bundle->_archive.reset(zip_open_from_source(source, ZIP_RDONLY, &error));
  // A failed open leaves the source with the caller, so it is freed here. The reason is copied
  // before zip_error_fini, which may free its text.
  if (!bundle->_archive) {
    zip_source_free(source);
    const std::string reason = zip_error_strerror(&error);
    zip_error_fini(&error);
    fail(reason);
  }
  const zip_int64_t count = zip_get_num_entries(bundle->_archive.get(), 0);
  if (count > MOST_ENTRIES) fail("it has too many entries");
  for (zip_int64_t i = 0; i < count; ++i) {
    const auto index = static_cast<zip_uint64_t>(i);
    const char* key = zip_get_name(bundle->_archive.get(), index, 0);
    if (key == nullptr || *key == '\0' || std::string_view(key).ends_with('/')) continue;  // a folder
    // Skipped folders make positions in _entries differ from the archive's, so its own index is
    // kept for reading.
    bundle->_entries.push_back({key, Folded(key), index});
  }
  return bundle;
}

BundleRequest Bundle::OpenAsync(std::unique_ptr<ReadStream> stream, const std::string& name) {
  BundleRequest request;
  request._opening = std::make_shared<BundleOpening>();
  // Calls that are kept can be copied, streams can't.
  const auto shared = std::make_shared<std::unique_ptr<ReadStream>>(std::move(stream));
  RunElsewhere([shared, name, opening = request._opening] {
    if (opening.use_count() == 1) return;  // nobody waits for it any more
    try {
      // Read rather than Open, so that the fault is kept for Deliver to log. The bundle is stored
      // only after DecodeAhead, so one that proves damaged there is never handed out.
      const auto bundle = Read(std::move(*shared), name);
      opening->decoded = bundle->DecodeAhead();
      opening->bundle = bundle;
    } catch (const std::exception& error) {
      opening->fault = error.what();
    }
    const std::lock_guard guard(opened_lock);
    opened.push_back(opening);
  });
  return request;
}

size_t Bundle::DecodeAhead() {
  size_t size = 0;
  for (Entry& entry : _entries) {
    // Checked before each entry, so the last may go beyond: after two of 3 MiB, the third is left
    // until it is asked for.
    if (size > MOST_AHEAD) break;
    const AssetFile file{entry.key, ReadEntry(entry), *this};  // all of them: damage is met now, not later
    size += file.bytes.size();
    const AssetType* type = AssetType::OfData(entry.folded);
    if (type == nullptr) continue;
    try {
      entry.data = ReadNamed(file, *type);
      // LoadEntryAs compares this address later. That works because the table of types drops no
      // entry and its nodes don't move as it grows.
      entry.data_type = type;
    } catch (const std::exception&) {  // told to whoever loads it
    }
  }
  return size;
}

Bundle::Entry* Bundle::Find(std::string_view name, const AssetType& type) {
  std::string asked = Folded(name);
  // This ending stands for any that the type has: it is dropped, and stems are compared instead of
  // keys.
  const bool any_ending = asked.ends_with(TEMPLATE_ENDING);
  if (any_ending) asked.resize(asked.size() - TEMPLATE_ENDING.size());

  Entry* by_end = nullptr;
  Entry* by_stem = nullptr;
  // A whole path wins at once, then the first entry whose path ends in the name, then the first
  // whose path does so without its ending. "docs/notes.txt" can thus be asked for as
  // "docs/notes.txt", "notes.txt" or "notes".
  for (Entry& entry : _entries) {
    const std::optional<std::string_view> stem = StemFor(entry.folded, type);
    if (!stem) continue;
    const std::string_view key = any_ending ? *stem : entry.folded;
    if (key == asked) return &entry;
    if (by_end == nullptr && IsEndOf(asked, key)) by_end = &entry;
    if (by_stem == nullptr && IsEndOf(asked, *stem)) by_stem = &entry;
  }
  return by_end ? by_end : by_stem;
}

std::shared_ptr<Asset> Bundle::Load(std::string_view name, const AssetType& type) {
  if (Entry* entry = Find(name, type)) return LoadEntry(*entry, type);
  Log::Warning("there is no " + type.name + " \"" + std::string(name) + "\" in " + _name);
  return nullptr;
}

std::vector<std::shared_ptr<Asset>> Bundle::LoadAll(const AssetType& type) {
  std::vector<std::shared_ptr<Asset>> all;
  for (Entry& entry : _entries)
    if (StemFor(entry.folded, type))
      if (auto asset = LoadEntry(entry, type)) all.push_back(std::move(asset));
  return all;
}

std::shared_ptr<Asset> Bundle::LoadEntry(Entry& entry, const AssetType& type) {
  // One entry may be loaded as several classes, each shared on its own while someone holds it.
  if (auto asset = entry.loaded[type.name].lock()) return asset;
  std::optional<std::string> bytes = entry.data ? "" : TryReadEntry(entry);
  if (!bytes) return nullptr;
  return LoadEntryAs(entry, {entry.key, std::move(*bytes), *this}, type);
}

std::shared_ptr<Asset> Bundle::LoadAs(const AssetFile& file, const AssetType& type) {
  const auto entry = std::ranges::find(_entries, file.path, &Entry::key);
  return entry != _entries.end() ? LoadEntryAs(*entry, file, type) : nullptr;
}

std::shared_ptr<Asset> Bundle::LoadEntryAs(Entry& entry, const AssetFile& file, const AssetType& type) {
  std::weak_ptr<Asset>& loaded = entry.loaded[type.name];
  std::shared_ptr<Asset> asset = loaded.lock();
  if (asset) return asset;
  // Data decoded ahead is handed over once, and from then on only its users keep it alive.
  asset = entry.data && entry.data_type == &type ? std::exchange(entry.data, nullptr) : ReadAsset(file, type);
  // A failed read stores null here, so the next load tries again.
  loaded = asset;
  return asset;
}

std::optional<std::string> Bundle::ReadFile(const std::string& path) {
  // Takes the whole path, in upper or lower case, and not just an end of it as Find does.
  const std::string folded = Folded(path);
  for (const Entry& entry : _entries)
    if (entry.folded == folded) return TryReadEntry(entry);
  return std::nullopt;
}

std::optional<std::string> Bundle::TryReadEntry(const Entry& entry) {
  try {
    return ReadEntry(entry);
  } catch (const std::exception& error) {
    Log::Error(error.what());
    return std::nullopt;
  }
}

std::string Bundle::ReadEntry(const Entry& entry) {
  const auto fail = [&](const char* reason) {
    throw std::runtime_error(entry.key + " in " + _name + " can't be read: " + reason);
  };
  // Closed on every way out, a throw included.
  const std::unique_ptr<zip_file_t, int (*)(zip_file_t*)> file(
      zip_fopen_index(_archive.get(), entry.index, 0), zip_fclose);
  if (!file) fail(zip_strerror(_archive.get()));
  zip_stat_t stat;
  if (zip_stat_index(_archive.get(), entry.index, 0, &stat) != 0 || stat.size > LARGEST_ENTRY)
    fail("it is too large");
  // The stated size may be a lie in both directions, so memory is taken only for what really comes.
  std::string bytes;
  std::array<char, 1 << 16> part;
  for (zip_int64_t read; (read = zip_fread(file.get(), part.data(), part.size())) != 0;) {
    if (read < 0) fail(zip_file_strerror(file.get()));
    // Tested before the append: an entry that states 100 bytes but yields a part of 65,536 fails
    // with nothing stored.
    if (bytes.size() + static_cast<size_t>(read) > stat.size) fail("it is larger than it says");
    bytes.append(part.data(), static_cast<size_t>(read));
  }
  return bytes;
}

std::vector<std::string> Bundle::Names() const {
  std::vector<std::string> names;
  for (const Entry& entry : _entries) names.push_back(entry.key);
  return names;
}

void Bundle::Unload() {
  // Assets in use live on with their holders, but nothing more can be found or read here.
  _entries.clear();
  _archive.reset();
}

}  // namespace engine
