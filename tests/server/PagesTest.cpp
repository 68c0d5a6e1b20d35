// The pages for people.
#include <filesystem>

#include "tests/server/Device.h"

namespace json = boost::json;
using server::ServerTest;

namespace {

// Asks for each page and looks for a piece of text that belongs to it, so that an empty page or a
// wrong one with status 200 fails too.
TEST_F(ServerTest, ServesPagesAndNothingBeside) {
  Client client(_server->Address());
  const struct {
    const char* path;
    const char* contains;
  } PAGES[] = {
      {"/pages/help/help.html", "id=\"menu2.2\""},
      {"/pages/terms/terms.html", "<h1>"},
      {"/pages/privacy/privacypolicy.html", "<h1>"},
      {"/pages/copyright/copyright.html", "<li>Boost"},
      {"/pages/law/specified_commercial_transaction_law.html", "<h1>"},
      {"/pages/law/payment_services_act_law.html", "<h1>"},
      {"/pages/style.css", "body"},
      {"/api/Enquire/contact_input.php", "<form"},
  };
  for (const auto& [path, contains] : PAGES) {
    const Client::Reply page = client.Get(path);
    EXPECT_EQ(page->status, 200) << path;
    EXPECT_NE(page->body.find(contains), std::string::npos) << path;
  }
  // Ways out of the folder of pages, written plainly, percent-encoded and with a doubled slash,
  // besides a mere folder and paths that aren't served. All must look like pages that don't exist.
  for (const char* path : {"/pages/../World.json", "/pages/%2e%2e/World.json", "/pages//etc/passwd",
                           "/pages/help", "/data/anything", "/media/..%2fgame.sqlite"})
    EXPECT_EQ(client.Get(path)->status, 404) << path;

  // The two empty strings are file name and content type, which makes these plain form fields and
  // not uploads.
  const httplib::MultipartFormDataItems enquiry = {{"mail", "a@b.example", "", ""}, {"text", "質問", "", ""}};
  EXPECT_NE(client.Post("/api/Enquire/contact_input.php", enquiry)->body.find("送信しました"),
            std::string::npos);
  // The same form with 4001 characters of text must come back without the message that it was
  // sent.
  const httplib::MultipartFormDataItems endless = {{"mail", "a@b.example", "", ""},
                                                   {"text", std::string(4001, '?'), "", ""}};
  EXPECT_EQ(client.Post("/api/Enquire/contact_input.php", endless)->body.find("送信しました"),
            std::string::npos);
}

TEST_F(ServerTest, PagesSpeakTheLanguageOfTheUser) {
  Client client(_server->Address());
  const std::string pages = "server/pages/";
  // Fetches a page and returns the value of its first lang attribute; the 6 skips the characters
  // of lang=" itself.
  const auto language_of = [&](const std::string& path, const httplib::Headers& headers) {
    const Client::Reply page = client.Get(path, headers);
    EXPECT_EQ(page->status, 200) << path;
    const size_t start = page->body.find("lang=\"") + 6;
    return page->body.substr(start, page->body.find('"', start) - start);
  };
  size_t count = 0;
  // The Japanese folder serves as the list of pages, so a page added there must be answered in all
  // seven languages. The path is relative: the test has to run where server/pages can be found.
  for (const auto& entry : std::filesystem::recursive_directory_iterator(pages + "ja")) {
    if (!entry.is_regular_file()) continue;
    const std::string path = "/pages/" + std::filesystem::relative(entry, pages + "ja").string();
    for (const char* language : {"ja", "en", "fr", "de", "ko", "zh-TW", "es"})
      EXPECT_EQ(language_of(path, {{"Accept-Language", language}}), language) << path;
    ++count;
  }
  // Without this, an empty folder would pass, as the loop would check nothing.
  EXPECT_GT(count, 5u);
  const std::string help = "/pages/help/help.html";
  // There is no pt-BR, so the next best counts: zh-Hant with 0.8 goes before en with 0.5 and is
  // served as zh-TW. When nothing fits, as in the next line, the page is English.
  EXPECT_EQ(language_of(help, {{"Accept-Language", "pt-BR, zh-Hant;q=0.8, en;q=0.5"}}), "zh-TW");
  EXPECT_EQ(language_of(help, {{"Accept-Language", "pt-BR"}}), "en");
  EXPECT_EQ(language_of(help + "?language=fr", {{"Accept-Language", "de"}}), "fr") << "the app knows better";
}

TEST_F(ServerTest, FormsKeepWhatIsKnown) {
  Client client(_server->Address());
  const std::string form = "/api/Enquire/contact_input.php?language=en&user_id=";
  EXPECT_NE(client.Get(form + "1234")->body.find("value=\"1234\""), std::string::npos);
  // Decoded, this user_id is "><script>, which would close the attribute and begin an element if
  // it were put into the page as it is.
  EXPECT_EQ(client.Get(form + "%22%3E%3Cscript%3E")->body.find("<script"), std::string::npos);
  // An empty mail address has the form refused and shown again with the text. The {{mail}} in it
  // must come back as it was typed and not be filled in as a placeholder.
  const httplib::MultipartFormDataItems incomplete = {{"mail", "", "", ""},
                                                      {"text", "What now? {{mail}}", "", ""}};
  const std::string again = client.Post(form + "1234", incomplete)->body;
  EXPECT_NE(again.find("class=\"refused\""), std::string::npos);
  EXPECT_NE(again.find(">What now? {{mail}}<"), std::string::npos);
}

}  // namespace
