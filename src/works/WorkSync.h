// The user's works of one kind, in their slots on this device and on the server. Both change on their own:
// replies get lost, the app is killed, another device saves. This finds out at each start who changed what,
// and loses none of it.
#pragma once

#include "src/core/Singleton.h"
#include "src/core/VekPath.h"
#include "src/core/util/UtilJson.h"
#include "src/core/util/UtilText.h"
#include "src/net/WebApi_UserContent.h"
#include "src/works/ZRDataServerService.h"

#include <optional>

namespace tovrik {

// The slot of a work.
struct WorkKey {
  int item_id = 0;  // the figure that a pose belongs to
  int slot_num = 0;
  bool operator==(const WorkKey&) const = default;
};

// What the device knows of a slot beyond its files, so that it can tell which side has changed it. Documents
// are known by their hashes.
struct WorkRecord {
  std::string kind;
  int item_id = 0;
  int slot_num = 0;
  std::string server_hash;                 // what the server has, as it said itself
  std::vector<std::string> former_hashes;  // what it had before: it may fall back on that
  std::vector<std::string> sent_hashes;    // what it may have got since: no reply has come
  std::string deleted_hash;                // what the user has deleted, until the server knows
  bool is_picture_lost = false;            // neither side has all pictures of what the server has
  bool is_picture_due = false;             // it names them, but they didn't come: asked for again
  BOOST_DESCRIBE_CLASS(WorkRecord, (),
                       (kind, item_id, slot_num, server_hash, former_hashes, sent_hashes, deleted_hash,
                        is_picture_lost, is_picture_due),
                       (), ())
};

// Of all kinds, with the account that the works belong to.
class WorkLedger : public Singleton<WorkLedger> {
 public:
  struct MODEL {
    int user_id = -1;
    std::string user_hash;
    std::vector<WorkRecord> work_list;
    BOOST_DESCRIBE_CLASS(MODEL, (), (user_id, user_hash, work_list), (), ())
  };
  static constexpr const char* FILE_NAME = "UserWorks.dat";

  WorkLedger() { Load(); }
  void Load();
  void Save() const;
  // Whether the works are this user's, who is logged in. A server that was set up anew gives the same
  // numbers again, to others.
  bool BelongsTo(int user_id) const;
  WorkRecord Find(const std::string& kind, const WorkKey& key) const;  // an empty one if there is none
  void Put(const WorkRecord& record);                                  // one that says nothing is left out

  MODEL _model;
};

class WorkSync {
 public:
  struct Picture {
    std::string url;
    std::string path;  // on this device
  };
  struct ServerWork {
    WorkKey key;
    std::string text;  // the document
    std::vector<Picture> pictures;
  };
  using ServerWorks = std::vector<ServerWork>;
  static constexpr const char* ASIDE_FOLDER = "WaitingWorks";  // of those without a slot

  virtual ~WorkSync() = default;

  // Takes over what another device has changed, and sends what the server hasn't got. Where both changed a
  // slot, the server's version comes into it, and the device's own into a free one.
  Task DifferencialCheckAndDownload();
  // The first half of it, by a list of all that the server has. What is damaged there stays as it is here.
  // False when the device has no room.
  TaskOf<bool> UpdateLocalData(ServerWorks works);

  bool IsAnythingThere() const;
  void SetAllAside();  // to be new works in free slots after the next check
  // The same for one that has lost its slot to another: its document leaves this file. False when that can't
  // be.
  bool SetAside(const WorkKey& key, const std::string& document_path, const std::string& mark = "") const;
  std::string GetAsideFolder() const;

  // Works that a check has put into other slots, and those that found none; by their names, until the user
  // was told.
  inline static std::vector<std::string> s_moved_names;
  inline static std::vector<std::string> s_waiting_names;

 protected:
  using HashField = std::string UserEditDataCheckHashData::*;
  struct Reply {
    std::string hash_val;  // "": nothing has changed
    ServerWorks works;
    std::vector<std::string> forgotten_hashes;  // of documents that it had confirmed, and has lost
  };
  struct Document {
    std::string name;
    std::string text;
  };
  struct Work {
    WorkKey key;
    std::string text;
  };
  using Works = std::vector<Work>;

  WorkSync(std::string kind, HashField hash_field) : _kind(std::move(kind)), _hash_field(hash_field) {}

  // ---- What each kind says of itself ----
  virtual std::vector<WorkKey> GetKeys() const = 0;  // of all slots that there are
  virtual std::string GetPath(const WorkKey& key) const = 0;
  virtual std::string GetPicturePath(const WorkKey& key) const;            // a file, or a folder of them
  virtual std::vector<std::string> GetPictures(const WorkKey& key) const;  // all that its document shows
  // The document as it reads in that slot, with `name_end` added to its name; none for a damaged one.
  virtual std::optional<Document> Read(const std::string& text, const WorkKey& key,
                                       const std::string& name_end) const = 0;
  virtual TaskOf<Reply> Load(WebApi_CompareRequest known) = 0;
  // These give the reply's hash. None when the server has left what it has there, which this device doesn't
  // know: the next start keeps both. A quiet one that fails gives none, too, and asks the user nothing.
  virtual TaskOf<std::optional<std::string>> SendWorks(Works works, bool is_quiet) = 0;
  virtual TaskOf<std::optional<std::string>> SendDeletion(WorkKey key, bool is_quiet) = 0;
  virtual void OnUpdated() {}                          // files have changed
  virtual bool IsRecordLost() const { return false; }  // of what the server tells beside the works

  // Most documents say so alike.
  template <class Model>
  std::optional<Document> ReadAs(const std::shared_ptr<Model>& model, const WorkKey& key,
                                 const std::string& name_end) const {
    if (!model) return std::nullopt;
    model->slot_num = key.slot_num;
    model->img_file = VekPath::GetFileName(GetPicturePath(key));
    if (!model->name.ends_with(name_end)) model->name += name_end;
    return Document{model->name, Util::JsonSerializeObject(*model)};
  }
  template <class Response>
  static std::optional<std::string> HashOf(const std::optional<Response>& reply) {
    return reply && !Util::IsBlank(reply->hash_val) ? std::optional(reply->hash_val) : std::nullopt;
  }

  // ---- For saving and deleting ----
  Task Send(Works works, bool is_quiet = false);
  KnownHashes GetKnownHashes(const WorkKey& key) const;  // goes with each request
  // What Send does before its request, and after it.
  void NoteSending(const WorkKey& key, const std::string& text);
  void NoteSent(const WorkKey& key, const std::string& text, const std::string& hash_val);
  bool DeleteLocal(const WorkKey& key);             // false: it can't be, and stays as it was
  Task Delete(WorkKey key, bool is_quiet = false);  // here, if it is still there, and on the server

 private:
  struct Arrival;

  WorkRecord Find(const WorkKey& key) const { return WorkLedger::Instance().Find(_kind, key); }
  std::string ReadHash(const WorkKey& key) const;
  bool IsToTake(const ServerWork& work);
  bool Take(const Arrival& arrival);
  void LeaveToDevice(const WorkKey& key);
  void KnowDamaged(const ServerWork& work);
  std::vector<std::string> ConfirmedHashes() const;
  void Doubt(const std::vector<std::string>& forgotten_hashes) const;
  bool DeleteFiles(const WorkKey& key) const;
  void ClearUp();
  bool HasPictures(const WorkKey& key) const;
  bool IsToSend(const WorkKey& key) const;
  bool IsAnyDifferent() const;
  void PlaceWhatWasSetAside();
  Task SendUnconfirmed();
  static void Keep(const WorkRecord& record);
  void KeepHash(const std::string& hash_val) const;

  const std::string _kind;
  const HashField _hash_field;
  std::vector<WorkKey> _untaken_keys;  // of what the last check could not write here
};

}  // namespace tovrik
