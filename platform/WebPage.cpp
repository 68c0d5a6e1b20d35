/*
 * Turns a web page into pixels: litehtml parses and lays it out, Pango measures and shapes its
 * text, cairo draws it. Load fetches the HTML and hands it to FromHtml, which builds a Painter and
 * through it the document; LayOut must follow before Paint, LinkAt or PlaceOf give useful results.
 * Painter is what litehtml calls back for fonts, pictures, styles and drawing. It goes to the
 * network only while is_loading is set, and draws only while Paint lends it a cairo context. A
 * page that can't be fetched or is refused is replaced by a failure page with a link for another
 * try.
 */
#include "platform/WebPage.h"

#include "engine/base/Log.h"
#include "engine/graphics/ForeignPicture.h"
#include "engine/text/Unicode.h"
#include "platform/WebFetch.h"
#include "platform/WebPageLimits.h"

#include <litehtml/litehtml.h>
#include <pango/pangocairo.h>
#include <unicode/brkiter.h>
#include <unicode/ucnv.h>
#include <unicode/unistr.h>

#include <cmath>
#include <map>
#include <mutex>
#include <numbers>

namespace platform {

namespace {

using engine::Pixel;

// What browsers do with pages that say nothing else.
constexpr const char* USUAL_STYLE = R"(
html, body, div, p, h1, h2, h3, h4, h5, h6, ul, ol, li, dl, dt, dd, pre, blockquote, form, fieldset, address, hr,
article, aside, section, header, footer, nav, main, figure, figcaption, center, details, summary { display: block; }
head, script, style, title, meta, link, template, noscript { display: none; }
body { margin: 8px; font-size: 16px; line-height: 1.5; }
p, ul, ol, dl, pre, blockquote, figure { margin: 1em 0; }
ul, ol { padding-left: 28px; }
ul { list-style-type: disc; }
ol { list-style-type: decimal; }
ul ul, ul ol, ol ul, ol ol { margin: 0; }
li { display: list-item; }
dd { margin-left: 28px; }
blockquote { margin: 1em 28px; }
h1, h2, h3, h4, h5, h6, b, strong, th { font-weight: bold; }
h1 { font-size: 1.7em; margin: 0.6em 0; } h2 { font-size: 1.4em; margin: 0.7em 0; }
h3 { font-size: 1.17em; margin: 0.9em 0; } h4, h5, h6 { margin: 1em 0; }
i, em, cite, dfn, address { font-style: italic; }
u, ins { text-decoration: underline; } s, strike, del { text-decoration: line-through; }
a { color: #2f3fd0; text-decoration: underline; cursor: pointer; }
small { font-size: 0.83em; } big { font-size: 1.17em; }
sub, sup { font-size: 0.75em; } sub { vertical-align: sub; } sup { vertical-align: super; }
pre, code, kbd, samp, tt { font-family: monospace; } pre { white-space: pre; }
hr { border-top: 1px solid #cccccc; margin: 1em 0; height: 0; }
center { text-align: center; }
img { display: inline-block; }
table { display: table; border-spacing: 2px; border-collapse: separate; }
tr { display: table-row; } td, th { display: table-cell; padding: 2px; vertical-align: middle; }
thead { display: table-header-group; } tbody { display: table-row-group; } tfoot { display: table-footer-group; }
caption { display: table-caption; text-align: center; } th { text-align: center; }
)";

// Anybody may write pages.
constexpr int LONGEST_PICTURE = 4096;
// Counts the pictures of one page together. Two of 16,777,216 pixels fit; a third like them makes
// 50,331,648 and is refused.
constexpr size_t MOST_PIXELS = 50'000'000;  // 200 MB

// The font handle that litehtml holds points to one of these. create_font gives it away and
// delete_font frees it with its description. The ascent is in whole pixels, from the top of the
// text to its baseline.
struct FontOfPage {
  PangoFontDescription* description = nullptr;
  unsigned decoration = 0;
  int ascent = 0;
};

// Lets a unique_ptr hold one reference to a Pango object, which is given back when the pointer
// goes.
template <class T>
struct Unref {
  void operator()(T* object) const { g_object_unref(object); }
};

void SetColor(cairo_t* cairo, const litehtml::web_color& color) {
  cairo_set_source_rgba(cairo, color.red / 255.0, color.green / 255.0, color.blue / 255.0,
                        color.alpha / 255.0);
}

// Only adds the outline to the path; the caller then clips to it or strokes it.
void AddRoundedBox(cairo_t* cairo, double x, double y, double width, double height,
                   const litehtml::border_radiuses& radius) {
  constexpr double QUARTER = std::numbers::pi / 2;
  // A radius may take at most half of the shorter side, or the arcs would overlap: in a box of 100
  // by 20, a wanted 30 becomes 10.
  const auto fit = [&](int wanted) { return std::min({double(wanted), width / 2, height / 2}); };
  const double right = x + width, bottom = y + height;
  const double r1 = fit(radius.top_left_x), r2 = fit(radius.top_right_x), r3 = fit(radius.bottom_right_x),
               r4 = fit(radius.bottom_left_x);
  // Without this the first arc would be joined by a line to whatever point the path had reached
  // before.
  cairo_new_sub_path(cairo);
  // The arcs go clockwise from the top right corner. Cairo joins the end of one to the start of
  // the next, which makes the straight sides.
  cairo_arc(cairo, right - r2, y + r2, r2, -QUARTER, 0);
  cairo_arc(cairo, right - r3, bottom - r3, r3, 0, QUARTER);
  cairo_arc(cairo, x + r4, bottom - r4, r4, QUARTER, 2 * QUARTER);
  cairo_arc(cairo, x + r1, y + r1, r1, 2 * QUARTER, 3 * QUARTER);
  cairo_close_path(cairo);
}

// Copies a texture into the form that cairo draws from. The texture's first row is the bottom one
// and cairo's is the top one, so rows are turned over: with a height of 3, row 0 goes to row 2.
std::shared_ptr<cairo_surface_t> ToSurface(const engine::Texture& picture) {
  const std::shared_ptr<cairo_surface_t> surface(
      cairo_image_surface_create(CAIRO_FORMAT_ARGB32, picture.Width(), picture.Height()),
      cairo_surface_destroy);
  unsigned char* data = cairo_image_surface_get_data(surface.get());
  // There is no data when the surface couldn't be made, for instance for want of memory. The
  // picture then counts as missing.
  if (data == nullptr) return nullptr;
  const int stride = cairo_image_surface_get_stride(surface.get());
  for (int y = 0; y < picture.Height(); ++y) {
    unsigned char* row = data + static_cast<ptrdiff_t>(picture.Height() - 1 - y) * stride;
    for (int x = 0; x < picture.Width(); ++x, row += 4) {
      const Pixel pixel = picture.At(x, y);
      // Cairo wants colors already multiplied by alpha. Adding 127 rounds to the nearest: 200 at
      // alpha 128 gives (25600 + 127) / 255 = 100.
      const auto by_alpha = [&](int part) {
        return static_cast<unsigned char>((part * pixel.a + 127) / 255);
      };
      // On little-endian machines cairo's 32-bit pixels lie in memory as blue, green, red, alpha.
      row[0] = by_alpha(pixel.b);
      row[1] = by_alpha(pixel.g);
      row[2] = by_alpha(pixel.r);
      row[3] = pixel.a;
    }
  }
  // Cairo must be told of pixels that were written past it, or it may go on using what it knew
  // before.
  cairo_surface_mark_dirty(surface.get());
  return surface;
}

// Pages are UTF-8 unless the server names another encoding.
std::string ToUtf8(const WebAnswer& answer) {
  // In "text/html; charset=utf-8" the word is found at 11, so the name starts at 19. No separator
  // follows, and substr cuts the far too large length at the end of the text.
  const size_t place = answer.type.find("charset=");
  if (place == std::string::npos) return answer.body;
  const std::string charset =
      answer.type.substr(place + 8, answer.type.find_first_of("; \"", place + 8) - place - 8);
  UErrorCode error = U_ZERO_ERROR;
  const std::unique_ptr<UConverter, decltype(&ucnv_close)> converter(ucnv_open(charset.c_str(), &error),
                                                                     &ucnv_close);
  // An encoding that ICU doesn't know leaves the bytes as they came, and so does a failed
  // conversion below.
  if (U_FAILURE(error)) return answer.body;
  std::string text;
  icu::UnicodeString(answer.body.data(), static_cast<int32_t>(answer.body.size()), converter.get(), error)
      .toUTF8String(text);
  return U_SUCCESS(error) ? text : answer.body;
}

// In HTML a '<' would start a tag and a '&' a character reference; written as references, both
// appear as themselves.
std::string Escaped(const std::string& text) {
  std::string escaped;
  for (const char letter : text) {
    if (letter == '<')
      escaped += "&lt;";
    else if (letter == '&')
      escaped += "&amp;";
    else
      escaped += letter;
  }
  return escaped;
}

std::mutex failure_text_lock;  // pages load in threads of their own
std::string failure_text;

// In place of one that can't be shown; it can be tried again.
std::string FailurePage(const std::string& url) {
  const std::lock_guard lock(failure_text_lock);
  return "<body style='text-align: center; color: #6c7385; padding: 64px 16px'><p>" + Escaped(failure_text) +
         "</p><p><a style='display: inline-block; padding: 8px 40px; font-size: 32px; color: #fff; "
         "background: #4c5bf0; border-radius: 8px; text-decoration: none' href='" +
         Escaped(url) + "'>&#x21bb;</a></p>";
}

}  // namespace

// ---- Answers to what the layout asks ------------------------------------------------------------

struct WebPage::Painter final : litehtml::document_container {
  // The usual style must be in the context before a document is made from it. Each page has its
  // own font map, context and layout, so pages that load in different threads share none of these.
  Painter(std::string url, std::string language_, std::stop_token asked_to_stop)
      : base_url(std::move(url)), own_language(std::move(language_)), stop(std::move(asked_to_stop)) {
    context.load_master_stylesheet(USUAL_STYLE);
    fonts.reset(pango_cairo_font_map_new());
    pango.reset(pango_font_map_create_context(fonts.get()));
    // Paint scales the page to the width of the picture. With glyph positions unrounded and
    // hinting off, text keeps its proportions at each scale and still fits the widths measured for
    // the layout.
    pango_context_set_round_glyph_positions(pango.get(), FALSE);
    // Chinese, Japanese and Korean share many characters but draw them differently; the language
    // helps Pango to choose the right shapes.
    pango_context_set_language(pango.get(), pango_language_from_string(own_language.c_str()));
    const std::unique_ptr<cairo_font_options_t, decltype(&cairo_font_options_destroy)> options(
        cairo_font_options_create(), &cairo_font_options_destroy);
    cairo_font_options_set_hint_style(options.get(), CAIRO_HINT_STYLE_NONE);
    cairo_font_options_set_hint_metrics(options.get(), CAIRO_HINT_METRICS_OFF);
    cairo_font_options_set_antialias(options.get(), CAIRO_ANTIALIAS_GRAY);
    pango_cairo_context_set_font_options(pango.get(), options.get());
    layout.reset(pango_layout_new(pango.get()));
  }
  ~Painter() { document.reset(); }  // it gives its fonts back

  // While the document is made, litehtml calls back here for fonts, pictures and style sheets.
  // Afterwards is_loading is false for good, so a later layout can't wait for the network.
  void Create(const std::string& html) {
    document = litehtml::document::createFromUTF8(html.c_str(), this, &context);
    is_loading = false;
  }
  // Needs url, which the failure page links to, so that must be set first. Replaces a document
  // that is there already.
  void Refuse() {
    engine::Log::Warning("a web page would take too long to be laid out");
    Create(FailurePage(url));
  }

  // ---- text ----
  litehtml::uint_ptr create_font(const char* name, int size, int weight, litehtml::font_style italic,
                                 unsigned decoration, litehtml::font_metrics* metrics) override {
    // Released as a plain number at the end: from then on litehtml holds the font, until it calls
    // delete_font.
    auto font = std::make_unique<FontOfPage>();
    font->description = pango_font_description_new();
    // The first names are asked for each letter that they have.
    const std::string families = name == std::string(get_default_font_name())
                                     ? name
                                     : std::string(name) + "," + get_default_font_name();
    pango_font_description_set_family(font->description, families.c_str());
    // An absolute size is in pixels, not points, so no screen resolution enters into it: 16
    // becomes 16 * 1024 = 16384 Pango units.
    pango_font_description_set_absolute_size(font->description, size * PANGO_SCALE);
    // Pango's weights use the numbers of CSS, such as 400 for normal and 700 for bold.
    pango_font_description_set_weight(font->description, static_cast<PangoWeight>(weight));
    if (italic == litehtml::fontStyleItalic)
      pango_font_description_set_style(font->description, PANGO_STYLE_ITALIC);
    font->decoration = decoration;
    PangoFontMetrics* measured = pango_context_get_metrics(pango.get(), font->description, nullptr);
    font->ascent = PANGO_PIXELS(pango_font_metrics_get_ascent(measured));
    if (metrics != nullptr) {
      metrics->ascent = font->ascent;
      metrics->descent = PANGO_PIXELS(pango_font_metrics_get_descent(measured));
      metrics->height = metrics->ascent + metrics->descent;
      // An estimate, not a measurement: half the font size, so 8 for a size of 16.
      metrics->x_height = size / 2;
      // Spaces are drawn as well when the text is decorated; otherwise an underline would have a
      // gap between words.
      metrics->draw_spaces = decoration != 0;
    }
    pango_font_metrics_unref(measured);
    return reinterpret_cast<litehtml::uint_ptr>(font.release());
  }
  void delete_font(litehtml::uint_ptr handle) override {
    const std::unique_ptr<FontOfPage> font(reinterpret_cast<FontOfPage*>(handle));
    if (font) pango_font_description_free(font->description);
  }
  // Measuring and drawing both come through here, so that what is drawn has the width that was
  // measured. The one layout is used again and again and holds just the last text.
  void Shape(const char* text, const FontOfPage& font) {
    pango_layout_set_font_description(layout.get(), font.description);
    pango_layout_set_text(layout.get(), text, -1);
  }
  int text_width(const char* text, litehtml::uint_ptr handle) override {
    Shape(text, *reinterpret_cast<const FontOfPage*>(handle));
    int width = 0;
    pango_layout_get_size(layout.get(), &width, nullptr);
    // Litehtml reckons in whole pixels: 10752 units are 10.5 pixels and count as 11.
    return static_cast<int>(std::lround(static_cast<double>(width) / PANGO_SCALE));
  }
  void draw_text(litehtml::uint_ptr, const char* text, litehtml::uint_ptr handle, litehtml::web_color color,
                 const litehtml::position& place) override {
    const auto& font = *reinterpret_cast<const FontOfPage*>(handle);
    Shape(text, font);
    SetColor(cairo, color);
    // The place is the top left corner of the text, while Pango draws a line from its baseline.
    const double baseline = place.y + font.ascent;
    cairo_move_to(cairo, place.x, baseline);
    pango_cairo_show_layout_line(cairo, pango_layout_get_line_readonly(layout.get(), 0));
    // Draws a line one pixel high across the whole place if the font asks for this kind. The kinds
    // are bits, so one font can have several.
    const auto draw_line = [&](unsigned kind, double y) {
      if ((font.decoration & kind) == 0) return;
      cairo_rectangle(cairo, place.x, y, place.width, 1);
      cairo_fill(cairo);
    };
    draw_line(litehtml::font_decoration_underline, baseline + 2);
    // About the middle of small letters: with an ascent of 14, the line is 4.9 above the baseline.
    draw_line(litehtml::font_decoration_linethrough, baseline - font.ascent * 0.35);
    draw_line(litehtml::font_decoration_overline, place.y);
  }
  void transform_text(std::string& text, litehtml::text_transform transform) override {
    // Done by ICU on the whole text, because case is not a matter of single bytes and the length
    // may change: "ß" becomes "SS" in upper case.
    icu::UnicodeString changed = icu::UnicodeString::fromUTF8(text);
    if (transform == litehtml::text_transform_uppercase) changed.toUpper();
    if (transform == litehtml::text_transform_lowercase) changed.toLower();
    if (transform == litehtml::text_transform_capitalize) changed.toTitle(nullptr);
    text.clear();
    changed.toUTF8String(text);
  }
  // Where lines may end, in languages without spaces too.
  void split_text(const char* text, const std::function<void(const char*)>& on_word,
                  const std::function<void(const char*)>& on_space) override {
    static const icu::UnicodeString WHITE_SPACE(u" \t\n\r\f");
    const icu::UnicodeString all = icu::UnicodeString::fromUTF8(text);
    UErrorCode error = U_ZERO_ERROR;
    const std::unique_ptr<icu::BreakIterator> breaks(
        icu::BreakIterator::createLineInstance(icu::Locale::getDefault(), error));
    // Without break rules the text is told as one word, so it is still shown but not broken.
    if (U_FAILURE(error)) return on_word(text);
    breaks->setText(all);
    // Goes from one possible line end to the next; the text between two of them is one piece.
    for (int32_t from = breaks->first(), to = breaks->next(); to != icu::BreakIterator::DONE;
         from = to, to = breaks->next()) {
      // Passes over line ends that lie within a Korean word, so that the piece grows until the
      // word is complete.
      while (engine::IsInKoreanWord({all.getBuffer(), static_cast<size_t>(all.length())},
                                    static_cast<size_t>(to)))
        to = breaks->next();
      int32_t end = from;
      while (end < to && WHITE_SPACE.indexOf(all[end]) < 0) ++end;
      // Tells a part as UTF-8. Empty parts are left out, such as the word of a piece that starts
      // with white space.
      const auto tell = [&](const auto& listener, int32_t start, int32_t stop_at) {
        std::string part;
        all.tempSubStringBetween(start, stop_at).toUTF8String(part);
        if (!part.empty()) listener(part.c_str());
      };
      tell(on_word, from, end);
      // White space is told one character at a time. "Hello " gives the word "Hello" and then one
      // space; the layout decides what becomes of it.
      for (; end < to; ++end) {
        const bool is_space = WHITE_SPACE.indexOf(all[end]) >= 0;
        tell(is_space ? on_space : on_word, end, end + 1);
      }
    }
  }
  // CSS has 96 pixels and 72 points to the inch: 12 points are 16 pixels. Fractions are cut off,
  // so 10 points are 13.
  int pt_to_px(int points) const override { return points * 4 / 3; }
  int get_default_font_size() const override { return 16; }
  const char* get_default_font_name() const override { return "Noto Sans CJK JP,sans-serif"; }

  // ---- pictures, boxes ----
  void draw_list_marker(litehtml::uint_ptr hdc, const litehtml::list_marker& marker) override {
    const litehtml::position& place = marker.pos;
    SetColor(cairo, marker.color);
    // Round and square marks keep their shape in an oblong place by using its shorter side.
    const double size = std::min(place.width, place.height);
    switch (marker.marker_type) {
      case litehtml::list_style_type_none:
        return;
      case litehtml::list_style_type_disc:
      case litehtml::list_style_type_circle:
        cairo_arc(cairo, place.x + size / 2, place.y + size / 2, size / 2, 0, 2 * std::numbers::pi);
        cairo_set_line_width(cairo, 1);
        marker.marker_type == litehtml::list_style_type_disc ? cairo_fill(cairo) : cairo_stroke(cairo);
        return;
      case litehtml::list_style_type_square:
        cairo_rectangle(cairo, place.x, place.y, size, size);
        cairo_fill(cairo);
        return;
      default:
        // Other kinds of list, lettered ones too, show plain numbers such as "3.". Without a font
        // there is nothing to write them with.
        if (marker.font != 0)
          draw_text(hdc, (std::to_string(marker.index) + ".").c_str(), marker.font, marker.color, place);
    }
  }
  void load_image(const char* source, const char* base, bool) override {
    // The resolved address is the key under which Picture looks for it later, so both must resolve
    // in the same way.
    const std::string url = ResolveUrl(base != nullptr && *base != 0 ? base : base_url, source);
    if (!is_loading || url.empty() || pictures.contains(url)) return;
    // The entry is made before the download, so a picture that fails stays there as null and isn't
    // asked for again. References into a std::map stay valid when others are added.
    std::shared_ptr<cairo_surface_t>& picture = pictures[url];
    const WebAnswer answer = FetchFromWeb(url, own_language, stop);
    if (!answer.error.empty()) return;
    try {
      const auto decoded = engine::DecodeForeign(answer.body, LONGEST_PICTURE);
      // The sum is never lowered. Once it is past the limit, later pictures of the page are
      // refused too.
      pixels += decoded->Pixels().size();
      if (pixels > MOST_PIXELS) throw std::length_error("too many pixels in one page");
      picture = ToSurface(*decoded);
    } catch (const std::exception& error) {
      engine::Log::Warning("a web page has a picture that can't be shown: " + std::string(error.what()));
    }
  }
  // The map keeps ownership. Null means that the picture was never loaded or that loading it
  // failed.
  cairo_surface_t* Picture(const std::string& source, const std::string& base) const {
    const auto found = pictures.find(ResolveUrl(base.empty() ? base_url : base, source));
    return found == pictures.end() ? nullptr : found->second.get();
  }
  void get_image_size(const char* source, const char* base, litehtml::size& size) override {
    cairo_surface_t* picture = Picture(source, base != nullptr ? base : "");
    // A missing picture has no size of its own, so only a size from the page's styles can give it
    // room.
    size.width = picture != nullptr ? cairo_image_surface_get_width(picture) : 0;
    size.height = picture != nullptr ? cairo_image_surface_get_height(picture) : 0;
  }
  void draw_background(litehtml::uint_ptr, const litehtml::background_paint& paint) override {
    // Clips, shift and scale all last until cairo_restore, so nothing of them reaches the next
    // thing drawn.
    cairo_save(cairo);
    const litehtml::position& box = paint.border_box;
    AddRoundedBox(cairo, box.x, box.y, box.width, box.height, paint.border_radius);
    cairo_clip(cairo);
    const litehtml::position& clip = paint.clip_box;
    cairo_rectangle(cairo, clip.x, clip.y, clip.width, clip.height);
    // A second clip narrows the first: what is painted lies both in the rounded border box and in
    // the clip box.
    cairo_clip(cairo);
    if (paint.color.alpha != 0) {
      SetColor(cairo, paint.color);
      cairo_paint(cairo);
    }
    cairo_surface_t* picture = paint.image.empty() ? nullptr : Picture(paint.image, paint.baseurl);
    // A size of zero would give a scale of zero, which puts cairo into an error state that stops
    // all further drawing.
    if (picture != nullptr && paint.image_size.width > 0 && paint.image_size.height > 0) {
      const bool repeats_x = paint.repeat == litehtml::background_repeat_repeat ||
                             paint.repeat == litehtml::background_repeat_repeat_x;
      const bool repeats_y = paint.repeat == litehtml::background_repeat_repeat ||
                             paint.repeat == litehtml::background_repeat_repeat_y;
      // In a direction that repeats, the area spans the whole clip box, otherwise just one
      // picture. A picture 20 high that repeats only sideways fills a strip 20 high.
      cairo_rectangle(cairo, repeats_x ? clip.x : paint.position_x, repeats_y ? clip.y : paint.position_y,
                      repeats_x ? clip.width : paint.image_size.width,
                      repeats_y ? clip.height : paint.image_size.height);
      cairo_clip(cairo);
      cairo_translate(cairo, paint.position_x, paint.position_y);
      // From here on one unit is one pixel of the picture: one that is 200 wide and shown at 100
      // is scaled by 0.5.
      cairo_scale(cairo, double(paint.image_size.width) / cairo_image_surface_get_width(picture),
                  double(paint.image_size.height) / cairo_image_surface_get_height(picture));
      cairo_set_source_surface(cairo, picture, 0, 0);
      // When scaled, edge pixels are blended with what lies beyond them. Padding repeats the edge
      // there, where the default would let transparency in.
      cairo_pattern_set_extend(cairo_get_source(cairo),
                               repeats_x || repeats_y ? CAIRO_EXTEND_REPEAT : CAIRO_EXTEND_PAD);
      cairo_paint(cairo);
    }
    cairo_restore(cairo);
  }
  void draw_borders(litehtml::uint_ptr, const litehtml::borders& borders, const litehtml::position& box,
                    bool) override {
    // Litehtml lists the styles "none" and "hidden" first, so each greater one is visible.
    const auto is_seen = [](const litehtml::border& side) {
      return side.width > 0 && side.style > litehtml::border_style_hidden;
    };
    const litehtml::border& top = borders.top;
    const auto is_like_top = [&](const litehtml::border& side) {
      return is_seen(side) && side.width == top.width && side.color.red == top.color.red &&
             side.color.green == top.color.green && side.color.blue == top.color.blue &&
             side.color.alpha == top.color.alpha;
    };
    // Four like sides are drawn as one outline, which is how rounded corners come about.
    if (is_like_top(top) && is_like_top(borders.left) && is_like_top(borders.right) &&
        is_like_top(borders.bottom)) {
      SetColor(cairo, top.color);
      cairo_set_line_width(cairo, top.width);
      // A stroke lies half on each side of its path. For a width of 2 in a box of 100, the path
      // starts at 1 and is 98 long, so the stroke ends just at the edge of the box.
      const double half = top.width / 2.0;
      AddRoundedBox(cairo, box.x + half, box.y + half, box.width - top.width, box.height - top.width,
                    borders.radius);
      cairo_stroke(cairo);
      return;
    }
    // Sides that differ are plain filled rectangles. Left and right come last and cover the
    // corners.
    const auto draw_side = [&](const litehtml::border& side, int x, int y, int width, int height) {
      if (!is_seen(side)) return;
      SetColor(cairo, side.color);
      cairo_rectangle(cairo, x, y, width, height);
      cairo_fill(cairo);
    };
    draw_side(borders.top, box.x, box.y, box.width, borders.top.width);
    draw_side(borders.bottom, box.x, box.bottom() - borders.bottom.width, box.width, borders.bottom.width);
    draw_side(borders.left, box.x, box.y, borders.left.width, box.height);
    draw_side(borders.right, box.right() - borders.right.width, box.y, borders.right.width, box.height);
  }
  void set_clip(const litehtml::position& box, const litehtml::border_radiuses& radius, bool, bool) override {
    // There is no cairo context outside of Paint. del_clip makes the same test, so each save has
    // its restore.
    if (cairo == nullptr) return;
    cairo_save(cairo);
    AddRoundedBox(cairo, box.x, box.y, box.width, box.height, radius);
    cairo_clip(cairo);
  }
  void del_clip() override {
    if (cairo != nullptr) cairo_restore(cairo);
  }

  // ---- the page and its surroundings ----
  void set_caption(const char*) override {}
  // Pictures, links and styles are resolved against this from now on, while url remains the
  // address of the page itself.
  void set_base_url(const char* url) override { base_url = ResolveUrl(base_url, url); }
  void link(const std::shared_ptr<litehtml::document>&, const litehtml::element::ptr&) override {}
  void on_anchor_click(const char* url, const litehtml::element::ptr&) override {
    clicked = ResolveUrl(base_url, url);
  }
  void set_cursor(const char*) override {}
  void import_css(std::string& text, const std::string& url, std::string& base) override {
    const std::string address = ResolveUrl(base.empty() ? base_url : base, url);
    if (!is_loading || address.empty()) return;
    const WebAnswer answer = FetchFromWeb(address, own_language, stop);
    if (!answer.error.empty()) return;
    // On failure the text stays as litehtml gave it.
    text = ToUtf8(answer);
    // Addresses within a style sheet are relative to the sheet, at the place where redirections
    // led, not to the page.
    base = answer.url;
  }
  // Pages have no window of their own, so the height is that of an upright 9:16 screen: 640 for a
  // width of 360.
  void get_client_rect(litehtml::position& client) const override { client = {0, 0, width, width * 16 / 9}; }
  std::shared_ptr<litehtml::element> create_element(
      const char* tag, const litehtml::string_map&,
      const std::shared_ptr<litehtml::document>& page) override {
    const bool is_cell = tag == std::string_view("td") || tag == std::string_view("th");
    // Null leaves the element to litehtml, which then makes its usual one.
    return is_cell ? std::make_shared<TableCell>(page) : nullptr;
  }
  void get_media_features(litehtml::media_features& media) const override {
    // Media queries see the same size as the layout. It depends on width, which is why LayOut
    // calls media_changed after setting that.
    litehtml::position client;
    get_client_rect(client);
    media.type = litehtml::media_type_screen;
    media.width = media.device_width = client.width;
    media.height = media.device_height = client.height;
    media.color = 8;
    media.color_index = 0;
    media.monochrome = 0;
    media.resolution = 96;
  }
  void get_language(std::string& language, std::string& culture) const override {
    language = own_language;
    culture = "";
  }

  // The page's own address, for Url() and the failure page.
  std::string url;
  std::string base_url;
  std::string own_language;
  // Handed to each download, so that one request ends whichever is under way.
  std::stop_token stop;
  // Only while this is true may load_image and import_css fetch anything.
  bool is_loading = true;
  // In the page's own pixels. Media queries ask for it while the document is made, before the
  // first LayOut, hence a value from the start.
  int width = 360;
  cairo_t* cairo = nullptr;  // while it paints
  std::string clicked;
  // By resolved address; null for those that failed.
  std::map<std::string, std::shared_ptr<cairo_surface_t>> pictures;
  size_t pixels = 0;  // of all of them
  // Members are destroyed from the last to the first, so the document goes before the context,
  // layout and fonts that it was made with. Keep this order.
  std::unique_ptr<PangoFontMap, Unref<PangoFontMap>> fonts;
  std::unique_ptr<PangoContext, Unref<PangoContext>> pango;
  std::unique_ptr<PangoLayout, Unref<PangoLayout>> layout;
  litehtml::context context;
  litehtml::document::ptr document;
};

// ---- The page -----------------------------------------------------------------------------------

WebPage::WebPage(std::unique_ptr<Painter> painter) : _painter(std::move(painter)) {}
// Stands here because the unique_ptr needs the whole Painter to delete it.
WebPage::~WebPage() = default;

void WebPage::SetFailureText(const std::string& text) {
  // The text is read when a failure page is made, so pages that exist already keep what they have.
  const std::lock_guard lock(failure_text_lock);
  failure_text = text;
}

std::unique_ptr<WebPage> WebPage::Load(const std::string& url, const std::string& language,
                                       std::stop_token stop) {
  // Blocks for the page, and FromHtml below blocks again for its pictures and style sheets.
  const WebAnswer answer = FetchFromWeb(url, language, stop);
  std::string html = ToUtf8(answer);
  if (!answer.error.empty()) {
    // A stop was asked for, so it isn't worth a warning. A failure page is made all the same, and
    // the caller gets a page in either case.
    if (!stop.stop_requested()) engine::Log::Warning("a web page can't be fetched: " + answer.error);
    // Links to the address that was asked for, not the one after redirections, so that another try
    // starts from the beginning.
    html = FailurePage(url);
  }
  std::unique_ptr<WebPage> page = FromHtml(html, answer.url, language, std::move(stop));
  // FromHtml judged only the failure page's HTML, which can be read, and so knows nothing of the
  // failed download.
  if (!answer.error.empty()) page->_is_there = false;
  return page;
}

std::unique_ptr<WebPage> WebPage::FromHtml(const std::string& html, const std::string& base_url,
                                           const std::string& language, std::stop_token stop) {
  auto painter = std::make_unique<Painter>(base_url, language, std::move(stop));
  // Set before Refuse, which puts it into the failure page.
  painter->url = base_url;
  // Checked before parsing: HTML that is refused never reaches litehtml.
  const bool is_there = CanBeRead(html);
  if (is_there)
    painter->Create(html);
  else
    painter->Refuse();
  std::unique_ptr<WebPage> page(new WebPage(std::move(painter)));
  page->_is_there = is_there;
  return page;
}

const std::string& WebPage::Url() const {
  return _painter->url;
}

// Gives the height of the page for this width, both in the page's own pixels. The width is cut to
// a whole number, so 360.7 counts as 360.
float WebPage::LayOut(float width) {
  _painter->width = static_cast<int>(width);
  _painter->document->media_changed();
  // Comes after media_changed, because the width decides which styles apply, and before render,
  // which does the costly work.
  if (!CanBeLaidOut(_painter->document->root())) {
    // The document is replaced for good: later calls lay out the failure page, whatever their
    // width.
    _painter->Refuse();
    _is_there = false;
  }
  _painter->document->render(_painter->width);
  return static_cast<float>(_painter->document->height());
}

void WebPage::Paint(engine::Texture& picture, float top) const {
  const int width = picture.Width(), height = picture.Height();
  const std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)> surface(
      cairo_image_surface_create(CAIRO_FORMAT_RGB24, width, height), &cairo_surface_destroy);
  const std::unique_ptr<cairo_t, decltype(&cairo_destroy)> cairo(cairo_create(surface.get()), &cairo_destroy);
  // Pages are drawn on white, as not every page paints a background.
  cairo_set_source_rgb(cairo.get(), 1, 1, 1);
  cairo_paint(cairo.get());
  // The picture may be finer than the layout: 720 pixels for a page of 360 give a scale of 2.
  const double scale = double(width) / _painter->width;
  cairo_scale(cairo.get(), scale, scale);
  // Comes after the scale, so top is in the page's pixels: at a scale of 2, a top of 100 moves the
  // page up by 200 pixels of the picture.
  cairo_translate(cairo.get(), 0, -double(top));
  // The part of the page that has to be drawn. A top between two pixels touches one more row: from
  // 10.5, with 640 rows in view, it ends at 650.5, and 10 + 641 covers that.
  const litehtml::position seen(0, static_cast<int>(std::floor(top)), _painter->width,
                                static_cast<int>(std::ceil(height / scale)) + 1);
  // Lent for this one draw and taken back right after, as the cairo context ends with this
  // function.
  _painter->cairo = cairo.get();
  _painter->document->draw(0, 0, 0, &seen);
  _painter->cairo = nullptr;

  // Cairo may hold drawing back; flushing finishes it before the pixels are read.
  cairo_surface_flush(surface.get());
  const unsigned char* data = cairo_image_surface_get_data(surface.get());
  // Without a surface the picture stays as it was.
  if (data == nullptr) return;
  const int stride = cairo_image_surface_get_stride(surface.get());
  Pixel* pixel = picture.EditPixels().data();
  // The texture starts with its bottom row, so the surface is read from its last row up, the
  // reverse of ToSurface.
  for (int y = height - 1; y >= 0; --y) {
    const unsigned char* from = data + static_cast<ptrdiff_t>(y) * stride;
    // The fourth byte has no meaning in this format, so alpha is set to opaque.
    for (int x = 0; x < width; ++x, from += 4) *pixel++ = {from[2], from[1], from[0], 255};
  }
}

std::optional<std::string> WebPage::LinkAt(float x, float y) const {
  const int column = static_cast<int>(x), row = static_cast<int>(y);
  litehtml::position::vector changed;
  litehtml::document& document = *_painter->document;
  // Forgets an earlier click, which would otherwise be the answer where there is no link.
  _painter->clicked.clear();
  // Plays a whole click to litehtml, which finds the link itself and calls on_anchor_click. The
  // order matters: moving there sets the element that the button acts on, and leaving takes hover
  // styles away again. The areas to be redrawn are not used.
  document.on_mouse_over(column, row, column, row, changed);
  document.on_lbutton_down(column, row, column, row, changed);
  document.on_lbutton_up(column, row, column, row, changed);
  document.on_mouse_leave(changed);
  if (_painter->clicked.empty()) return std::nullopt;
  return _painter->clicked;
}

std::optional<float> WebPage::PlaceOf(const std::string& part) const {
  // A list of its own in place of recursion, so that deeply nested pages don't use up the call
  // stack.
  std::vector<litehtml::element::ptr> left{_painter->document->root()};
  while (!left.empty()) {
    const litehtml::element::ptr element = left.back();
    left.pop_back();
    if (!element) continue;
    // Links within a page lead to an "id" or, in older pages, to a "name". The first element that
    // has either one wins.
    for (const char* name : {"id", "name"})
      if (const char* value = element->get_attr(name); value != nullptr && value == part)
        return static_cast<float>(element->get_placement().y);
    // Children are put in from last to first, as the end of the list is taken next: with A, B and
    // C, A comes out first. So elements are visited in the order of the page.
    for (size_t i = element->get_children_count(); i > 0; --i)
      left.push_back(element->get_child(static_cast<int>(i - 1)));
  }
  return std::nullopt;
}

}  // namespace platform
