/*
 * Finds which font file can draw a letter, and gives its glyph number and width. A Font only lists
 * paths; FacesOf opens them when a weight is first asked for, through FontFace::Find, which keeps
 * one face per path for all fonts. HasGlyph and FaceFor then walk that list in order, so earlier
 * files win.
 */
#include "engine/text/Font.h"

#include "engine/assets/Resources.h"
#include "engine/base/Log.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include <hb-ot.h>

namespace engine {

ENGINE_ASSET(Font, ".font.json")

namespace {

// Paths are joined straight onto this, so it has to end with a slash.
constexpr const char* FONT_FOLDER = "/usr/share/fonts/";

std::unique_ptr<FontFace> Open(const std::string& path) {
  static FT_Library library = [] {
    FT_Library created = nullptr;
    FT_Init_FreeType(&created);
    return created;
  }();
  auto face = std::make_unique<FontFace>();
  // Both libraries open face 0 of the file, so a glyph number from the shaper means the same glyph
  // to the drawer.
  if (FT_New_Face(library, path.c_str(), 0, &face->drawer) != 0) {
    Log::Warning("the font file " + path + " is missing or damaged");
    return nullptr;
  }
  hb_blob_t* file = hb_blob_create_from_file(path.c_str());
  hb_face_t* tables = hb_face_create(file, 0);
  face->shaper = hb_font_create(tables);
  // An advance of 2048 thus means half an em, and Advance returns 0.5.
  hb_font_set_scale(face->shaper, FontFace::UNITS, FontFace::UNITS);
  // The font holds its own reference to the tables, and they to the file.
  hb_face_destroy(tables);
  hb_blob_destroy(file);
  return face;
}

}  // namespace

const FontFace* FontFace::Find(const std::string& path) {
  static auto& faces = *new std::map<std::string, std::unique_ptr<FontFace>>;
  // A file that failed stays in the map as null, so it's neither tried nor logged again.
  auto [found, is_new] = faces.try_emplace(path);
  if (is_new) found->second = Open(FONT_FOLDER + path);
  return found->second.get();
}

uint32_t FontFace::GlyphOf(char32_t letter) const {
  hb_codepoint_t glyph = 0;
  return hb_font_get_nominal_glyph(shaper, letter, &glyph) ? glyph : 0;
}

float FontFace::Advance(uint32_t glyph) const {
  return static_cast<float>(hb_font_get_glyph_h_advance(shaper, glyph)) / UNITS;
}

std::shared_ptr<Font> Font::Read(const AssetFile& file) {
  auto font = std::make_shared<Font>();
  font->_files = FromJson<Files>(file.bytes);
  if (!(font->_files.line_height > 0)) throw JsonError("must be more than 0", "line_height");
  // "Font/Title.font.json" gives "Title"; without a slash, npos + 1 wraps to 0.
  const size_t start = file.path.find_last_of('/') + 1;
  font->SetName(file.path.substr(start, file.path.rfind(".font.json") - start));
  return font;
}

std::shared_ptr<Font> Font::Named(const std::string& name) {
  auto font = Resources::Load<Font>("Font/" + name);
  return font ? font : Default();
}

const std::shared_ptr<Font>& Font::Default() {
  static const auto& font = *new std::shared_ptr<Font>(std::make_shared<Font>());
  return font;
}

const std::vector<const FontFace*>& Font::FacesOf(bool bold) const {
  Faces& faces = _faces[bold];
  if (!faces.opened) {
    // An empty list can't serve as the mark: it may stay empty when no file opens.
    faces.opened = true;
    for (const std::string& path : bold ? _files.bold : _files.regular)
      if (const FontFace* face = FontFace::Find(path)) faces.list.push_back(face);
  }
  return faces.list;
}

bool Font::HasGlyph(char32_t letter) const {
  // Only the regular files count here, even if a bold one has the letter.
  const auto& faces = FacesOf(false);
  return std::any_of(faces.begin(), faces.end(),
                     [&](const FontFace* face) { return face->GlyphOf(letter) != 0; });
}

const FontFace* Font::FaceFor(char32_t letter, bool bold) const {
  const auto& faces = FacesOf(bold);
  for (const FontFace* face : faces)
    if (face->GlyphOf(letter) != 0) return face;
  return faces.empty() ? nullptr : faces.front();
}

}  // namespace engine
