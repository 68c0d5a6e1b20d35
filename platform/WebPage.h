// One web page: fetched, laid out and painted.
#pragma once

#include "engine/graphics/Texture.h"

#include <memory>
#include <optional>
#include <span>
#include <stop_token>
#include <string>

namespace platform {

// Lengths are those of style sheets: a phone's screen is about 360 wide. One thread at a time.
class WebPage {
 public:
  // Fetches the page and what belongs to it. Takes its time; whatever fails shows on the page. The server may
  // have it in several languages.
  static std::unique_ptr<WebPage> Load(const std::string& url, const std::string& language,
                                       std::stop_token stop);
  static std::unique_ptr<WebPage> FromHtml(const std::string& html, const std::string& base_url,
                                           const std::string& language, std::stop_token stop);
  ~WebPage();
  // The user's words for a page that can't be fetched.
  static void SetFailureText(const std::string& text);

  const std::string& Url() const;             // after redirections
  bool IsThere() const { return _is_there; }  // else it tells what went wrong
  // Gives the page's height.
  float LayOut(float width);
  // A part of the page, from `top` on; so many pixels are as wide as it was laid out for.
  void Paint(engine::Texture& picture, float top) const;
  // The address behind a point.
  std::optional<std::string> LinkAt(float x, float y) const;
  // Where the part stands that an address names after "#".
  std::optional<float> PlaceOf(const std::string& part) const;

 private:
  struct Painter;
  explicit WebPage(std::unique_ptr<Painter> painter);
  std::unique_ptr<Painter> _painter;
  bool _is_there = true;
};

}  // namespace platform
