/*
 * Prepares the process for the tests during static initialization and implements the page that
 * records its own life. Time zone, locale, clocks and patience are fixed there, so tests start
 * alike on different machines. The page's hooks append notes to one log shared by all such pages,
 * and TakeLog empties it into a string in the order of the calls.
 */
#include "tests/app/App.h"

#include "engine/core/ComponentType.h"
#include "platform/DeviceClock.h"
#include "server/Clock.h"
#include "src/app/VekApp.h"
#include "src/net/VekHttp.h"
#include "src/net/curl/Easy.h"
#include "tests/Noon.h"

#include <boost/algorithm/string/join.hpp>

#include <cstdlib>

namespace tovrik {

ENGINE_COMPONENT(RecordingPage)

static const bool is_prepared = [] {
  TestDriver::SetAwaitsAnswer(&LibCurl::Easy::AwaitsEnd);
  ::setenv("TZ", "JST-9", 1);
  const char* language = std::getenv("TEST_LANGUAGE");
  ::setenv("LC_ALL", language != nullptr ? language : "ja_JP.UTF-8", 1);
  // One shift goes to both clocks, so that device and server agree on the time.
  const std::chrono::seconds ahead = UntilNoon();
  platform::DeviceClock::SetAhead(ahead);
  server::Clock::SetAhead(ahead.count());
  VekHttp::_patience = std::chrono::hours(1);  // on a busy machine servers are silent for long
  return true;
}();

void RecordingPage::OnPreStartFrame() {
  PageBase::OnPreStartFrame();
  Note("prestart");
}

void RecordingPage::StartFrame() {
  PageBase::StartFrame();
  Note("start(" + GetParam_String("P") + ")");
  if (GetParam_String("P") == "leave") VekApp::Instance().LoadScene("RecordingA");
  VekApp::Instance().FadeInScene();
}

Task RecordingPage::PreEndFrame() {
  Note("preend");
  if (_fails_to_end) throw std::runtime_error("the page can't end");
  co_await StartTask(WaitAFrame());
}

Task RecordingPage::EndFrame() {
  co_await NextFrame{};
  Note("end");
}

void RecordingPage::UpdateFrame() {
  // Ten frames in a row leave one note, so a log doesn't depend on how long a test waits.
  if (_log.empty() || _log.back() != _name + ".frame") Note("frame");
}

void RecordingPage::Note(const std::string& what) {
  _log.push_back(_name + "." + what);
}

std::string RecordingPage::TakeLog() {
  return boost::join(std::exchange(_log, {}), " ");
}

}  // namespace tovrik
