// Pages in the browser that lead back to the app.
#pragma once

#include "platform/BrowserReturn.h"
#include "src/core/Basics.h"

namespace tovrik {

// Whether the user agrees. Another one may have sent what came back: so nothing is linked unseen.
TaskOf<bool> AskToLink(std::string title, std::string account);

class BrowserVisit {
 public:
  // What the browser says in the end, by its key.
  explicit BrowserVisit(const std::string& farewell);

  // Where the page has to send the user when it is done.
  const std::string& ReturnAddress() const { return _browser.Address(); }
  // Opens the page and waits with a notice of that title. Gives what the page brings back, name by name. One
  // of the values is known before, so that nobody else's page can bring some. Empty: the user has given up.
  TaskOf<std::map<std::string, std::string>> Wait(std::string page, std::string title, std::string name,
                                                  std::string value);

 private:
  platform::BrowserReturn _browser;
};

}  // namespace tovrik
