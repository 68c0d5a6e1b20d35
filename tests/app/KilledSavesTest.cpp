// The user's works, when the app is killed while it saves them.
#include "src/works/DioramaSlotService.h"
#include "src/works/WorkingDataService.h"
#include "src/works/ZRDataServerService.h"
#include "tests/app/Journey.h"
#include "tests/app/SlotFile.h"

#include <fcntl.h>
#include <sys/prctl.h>
#include <sys/wait.h>

#include <random>

namespace tovrik {
namespace {

// Enough lines that a file cut in the middle or mixed from two versions shows: if 14 lines say 7
// and one says 6, VersionOf gives -1.
constexpr int LINES = 15;

// All lines of a document say its version.
ZRPose::MODEL PoseOf(int version) {
  ZRPose::MODEL pose;
  pose.name = std::to_string(version);
  pose.zr_pose_element_list.assign(LINES, {.obj_path = "/Root", .attr_str = pose.name});
  return pose;
}

ZRDiorama::ModelPtr DioramaOf(int version) {
  const auto diorama = std::make_shared<ZRDiorama::MODEL>();
  // The same slot as in DioramaPath and in the lookup of SavedVersions; the three have to agree.
  diorama->slot_num = 1;
  diorama->_zr_obj_snapshot_model_list.push_back(
      {.zr_package_name = "Mano_tan", .zr_pose_model = std::make_shared<ZRPose::MODEL>(PoseOf(version))});
  return diorama;
}

// -1 for what isn't whole.
int VersionOf(const std::string& text) {
  // Text that doesn't begin with a number makes stoi throw, which fails the test as well.
  return text.empty() ? -1 : std::stoi(text);
}
int VersionOf(const ZRPose::MODEL& pose) {
  const auto& lines = pose.zr_pose_element_list;
  const auto count = std::ranges::count(lines, pose.name, &ZRPoseElement::MODEL::attr_str);
  return lines.size() == LINES && count == LINES ? VersionOf(pose.name) : -1;
}
int VersionOf(const ZRDiorama::ModelPtr& diorama) {
  const bool has_object = diorama && !diorama->_zr_obj_snapshot_model_list.empty();
  return has_object ? VersionOf(*diorama->_zr_obj_snapshot_model_list[0].zr_pose_model) : -1;
}

// Takes the editor's place for the temporary save. It builds the diorama when asked, from the
// version of that moment, so raising the version is enough to give the next save new content.
class Edit final : public WorkingDataService::IEdit {
 public:
  explicit Edit(int version_) : version(version_) {}
  ZRDiorama::ModelPtr GetZRDioramaModelForTmpSave() override { return DioramaOf(version); }
  Ref<ZRObj> GetSelectZRObj() override { return nullptr; }
  int version;
};

// ---- One life of the app ----------------------------------------------------------------------

std::string PosePath() {
  return ZRObj::s_GetZRPosePath_User("Mano_tan", 1);
}

std::string DioramaPath() {
  return DioramaSlotService::GetZRDioramaDataPath(1);
}

// Writes one version into each document in turn. A kill between two of these calls leaves the
// earlier ones a version ahead, which is allowed; only the diorama and its picture, written by one
// call, have to agree.
void Save(Edit& edit) {
  WriteSlotFile(*DioramaOf(edit.version), DioramaPath(), std::to_string(edit.version));
  PoseOf(edit.version).toZRPose()->Save(PosePath());
  WorkingDataService::Instance().SetupTmpSaveForDiorama(edit, true);
  ZRDataServerService::Instance().SetHashForDiorama(std::to_string(edit.version));
}

// Runs in a forked child and ends by the parent's kill, or with the parent if that dies first. The
// limit holds for the size of each file and stands for a full disk.
[[noreturn]] void SaveUntilKilled(int version, std::optional<rlim_t> free_space) {
  ::prctl(PR_SET_PDEATHSIG, SIGKILL);
  ::dup2(::open("/dev/null", O_WRONLY), STDERR_FILENO);  // a full disk has much to tell
  if (free_space) {
    // A write beyond the limit would otherwise end the process by this signal. Ignored, it lets
    // the write fail with an error that the saving code has to deal with.
    std::signal(SIGXFSZ, SIG_IGN);
    const rlimit limit{*free_space, *free_space};
    ::setrlimit(RLIMIT_FSIZE, &limit);
  }
  for (Edit edit(version);; ++edit.version) Save(edit);
}

// What the next start finds of each document, and of the diorama's picture.
std::vector<int> SavedVersions() {
  // An interrupted save is brought to its end first, before anything reads the slot. The services
  // are then dropped, so that their next use reads the files and not what this process still has
  // in memory.
  SlotFiles::FinishSave(DioramaPath());
  DioramaSlotService::DropForTest();
  ZRDataServerService::DropForTest();
  WorkingDataService& work = WorkingDataService::Instance();
  work.Init();
  const auto pose = ZRPose::CreateLoad_fromFile(PosePath());
  // The order is fixed: the test compares position by position with the round before, and the
  // first with the last, which are the diorama and its picture.
  return {VersionOf(DioramaSlotService::Instance().GetZRDioramaModel_bySlotNum(1)),
          pose ? VersionOf(pose->CreateModel()) : -1,
          work.ExistsWorkData() ? VersionOf(WorkingDataService::LoadZRDioramaModel()) : -1,
          VersionOf(ZRDataServerService::Instance()._user_edit_data_check_hash_data.diorama_hash_val),
          VersionOf(platform::Storage::ReadFile(SlotFiles::GetImagePath(DioramaPath())).value_or(""))};
}

using KilledSaves = Journey;

TEST_F(KilledSaves, LeaveEachDocumentOldOrNew) {
  constexpr int KILLS = 200;
  const auto start = std::chrono::steady_clock::now();
  // The first save also runs in a child, so this process holds none of its state. It leaves
  // version 0 everywhere and gives a measure of how long one save takes.
  const pid_t first = ::fork();
  if (first == 0) {
    Edit edit(0);
    Save(edit);
    ::_exit(0);
  }
  ::waitpid(first, nullptr, 0);
  const std::chrono::duration<double> saving_time = std::chrono::steady_clock::now() - start;
  std::mt19937 random(1);
  // The kill falls between the very start and the middle of a second save: if one takes 20 ms,
  // somewhere from 0 to 30 ms.
  std::uniform_real_distribution<> moment(0, 1.5);
  std::uniform_int_distribution<> bytes(0, 4'000);
  std::vector<int> versions = SavedVersions();
  for (int i = 0; i < KILLS; ++i) {
    const auto free_space = i % 2 ? std::optional<rlim_t>(bytes(random)) : std::nullopt;
    const pid_t saving = ::fork();
    // Begins above the highest version found, so new content can't be mistaken for old, even where
    // the documents differ after the last kill.
    if (saving == 0) SaveUntilKilled(std::ranges::max(versions) + 1, free_space);
    std::this_thread::sleep_for(saving_time * moment(random));
    ::kill(saving, SIGKILL);
    ::waitpid(saving, nullptr, 0);
    const std::vector<int> found = SavedVersions();
    // No document may go back. One that is lost or broken counts as -1 and fails here too, since
    // the versions begin at 0.
    ASSERT_TRUE(std::ranges::equal(found, versions, std::greater_equal()))
        << "kill " << i << ": " << testing::PrintToString(found) << " after "
        << testing::PrintToString(versions);
    ASSERT_EQ(found.front(), found.back()) << "kill " << i << " has parted a diorama and its picture";
    versions = found;
  }
  // Each document has to have got past version 0, or the kills would have come too early to prove
  // anything.
  EXPECT_GT(std::ranges::min(versions), 0);

  // Last, the app itself starts on what the kills have left. It finds the kept work and asks about
  // it, and the user declines.
  Start();
  BeginAsNewUser();
  TapWhenSeen("Terms/Bar/Agree");
  EnterName("みどり");
  TapWhenSeen("ConfirmDialog/Window/Buttons/OK");
  TapWhenSeen("SimpleDialog/Window/Buttons/Cancel");
  WaitForPage("Home");
}

}  // namespace
}  // namespace tovrik
