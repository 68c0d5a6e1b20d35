// The web pages for people: "pages/" has a folder for each of the app's languages, with what differs between
// pages; "frame.html" stands around it.
#pragma once

#include <string>

#include "server/Http.h"

namespace server {

// "en" and the like: what the address asks for with "?language=", else what the browser prefers.
std::string LanguageOf(const Request& request);
std::string EscapedHtml(const std::string& text);
// Whether it leads to an app on the user's own machine, which alone may learn of a login.
bool IsAppAddress(const std::string& address);
// The same for a language that a client names ("zh-TW").
std::string LanguageOf(const std::string& wanted);
// A notice for the app's own view, in a language. The app shows the title itself, and knows no other address
// than those that the page gives in full; the picture stands above the text. "{{subject}}" in it is what the
// notice is about.
struct NewsPage {
  std::string title;
  std::string html;
};
NewsPage ReadNewsPage(const std::string& name, const std::string& language, const std::string& address,
                      const std::string& subject);
std::string NewsPictureUrl(const std::string& name, const std::string& address);
// Makes a page of its part, a file of the server's own. "{{name}}" in it becomes what the request says under
// that name, so that a form keeps what was typed; "{{name.html}}" is a piece that all languages share. A form
// whose state is "refused" shows its "problem", one that is "paused" its "pause".
std::string FramePage(const std::string& part, const std::string& language, const Request& request,
                      const std::string& state);
// The same for a part that holds what people have written: nothing in it is filled in.
std::string FrameText(const std::string& part, const std::string& language, const std::string& state = "");

}  // namespace server
