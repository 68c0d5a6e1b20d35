/*
 * Brings dioramas, poses and rooms into line with the server side by side, then tells the user
 * which works were moved or found no slot. It also keeps the last hash per kind in a file, loaded
 * on construction and written again when a hash is set. The names to be told are gathered in lists
 * on WorkSync, which other code fills too, so TellOfMovedWorks can be called on its own.
 */
#include "src/works/ZRDataServerService.h"

#include "engine/core/Answer.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/Localization.h"
#include "src/core/VekPath.h"
#include "src/core/util/PlainText.h"
#include "src/core/util/SavedRecord.h"
#include "src/core/util/UtilText.h"
#include "src/ui/LightLoadingPanel.h"
#include "src/ui/SimpleDialogWithCanvas.h"
#include "src/works/GalleryService.h"
#include "src/works/WorkOwner.h"
#include "src/works/WorkingDataService.h"
#include "src/works/ZRDioramaService.h"
#include "src/works/ZRPoseService.h"

#include <boost/algorithm/string/join.hpp>

namespace tovrik {

namespace {

std::string FilePath() {
  return VekPath::GetDataPath(ZRDataServerService::FILE_NAME);
}

// Of all kinds at once: their requests are sent in turn, but none waits for what another does with its reply.
// They end with whoever waits for them.
struct Checks {
  Checks() {
    for (WorkSync* kind : ZRDataServerService::GetKinds())
      running.push_back(CoroutineHandler::StartStaticCoroutine(kind->DifferencialCheckAndDownload()));
  }
  // Also runs when the waiting coroutine is destroyed early, so no check outlives the scope that
  // started it. Copying is ruled out because a copy's end would stop the same tasks.
  ~Checks() {
    for (const TaskHandle& check : running) check.Stop();
  }
  Checks(const Checks&) = delete;
  Checks& operator=(const Checks&) = delete;
  bool IsEnd() const { return std::ranges::none_of(running, &TaskHandle::IsRunning); }

  std::vector<TaskHandle> running;
};

}  // namespace

void ZRDataServerService::Load() {
  const auto record =
      ReadSavedRecord<UserEditDataCheckHashData>(FilePath(), "サーバとの差異確認用ハッシュ値");
  _user_edit_data_check_hash_data = record ? *record : UserEditDataCheckHashData();
  if (!record) Save();
}

std::vector<WorkSync*> ZRDataServerService::GetKinds() {
  return {&ZRDioramaService::Instance(), &ZRPoseService::Instance(), &GalleryService::Instance()};
}

Task ZRDataServerService::DifferencialCheckAndDownload() {
  co_await WorkOwner::Settle();
  // Has to be done before the checks start, as they may bring pictures under the same names.
  WorkingDataService::KeepPictures();
  {
    // The inner scope takes the loading panel away before any message opens.
    const LightLoadingPanel panel;
    Checks checks;
    co_await Until{[&checks] { return checks.IsEnd(); }};
  }
  co_await TellOfMovedWorks();
}

Task ZRDataServerService::TellOfMovedWorks() {
  // Both lists are emptied before the first wait. Names added while a dialog is open stay for the
  // next call, and none is shown twice.
  const std::vector<std::string> moved = std::exchange(WorkSync::s_moved_names, {});
  const std::vector<std::string> waiting = std::exchange(WorkSync::s_waiting_names, {});
  if (!moved.empty())
    co_await Tell("同じ作品の別の版", "別の端末でも変更されていました。\nこの端末の版も残してあります。",
                  moved);
  if (!waiting.empty())
    co_await Tell("スロットの空きがありません",
                  "次の作品はしまってあります。スロットを\n空けると、次の開始時に表示されます。", waiting);
}

Task ZRDataServerService::Tell(const char* title, const char* text, std::vector<std::string> names) {
  constexpr size_t MAX_LINES = 6;
  // Six names are shown in full; of eight, the first six appear, followed by "…".
  if (names.size() > MAX_LINES) {
    names.resize(MAX_LINES);
    names.push_back("…");
  }
  // The names are added to a clone, so the text that GetTextData returned keeps its own wording.
  const auto whole_text = GetTextData(text)->Clone();
  whole_text->text += "\n\n" + Util::PlainText(boost::algorithm::join(names, "\n"));
  const Ref<SimpleDialogWithCanvas> dialog = SimpleDialogWithCanvas::CreateSimpleDialogWithCanvas();
  const Answer<> closed;
  dialog->_simpleDialog->OpenDialog(GetTextData(title), whole_text, closed.Gives());
  co_await closed;
  dialog->Owner().Destroy();
}

void ZRDataServerService::SetHash(std::string UserEditDataCheckHashData::*kind, const std::string& hash) {
  if (Util::IsBlank(hash)) return;
  _user_edit_data_check_hash_data.*kind = hash;
  Save();
}

void ZRDataServerService::Save() const {
  WriteSavedRecord(_user_edit_data_check_hash_data, FilePath(), "サーバとの差異確認用ハッシュ値保存");
}

}  // namespace tovrik
