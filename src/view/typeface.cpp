/*
 * Turns font files into shaped lines and drawn letters. Find opens a file once and shares it while
 * somebody holds it; HarfBuzz and FreeType then read the same bytes. Shape gives glyph numbers
 * with distances in ems, whatever the size, and Draw takes such a number and gives its pixels at
 * one size. The FreeType library and the stroker are shared by all typefaces, and Draw changes the
 * state of both face and stroker, so calls must not overlap.
 */
#include "view/typeface.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <map>

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H
#include <harfbuzz/hb-ft.h>

struct Typeface::Handles {
	hb_blob_t* file = nullptr; // both libraries read the same pages of it
	FT_Face face = nullptr;
	hb_font_t* shaper = nullptr;
	hb_buffer_t* buffer = nullptr;
	float em = 1000;

	// FreeType does not copy the bytes it is given, so the face goes before the blob. Null members
	// are fine: Find drops half-filled handles when a file cannot be opened.
	~Handles() {
		hb_buffer_destroy(buffer);
		hb_font_destroy(shaper);
		FT_Done_Face(face);
		hb_blob_destroy(file);
	}
};

// The open fonts and the places of all font files.
struct Typeface::Files {
	FT_Library library = nullptr;
	FT_Stroker stroker = nullptr;
	std::map<std::string, std::string> paths;
	std::map<std::pair<std::string, int>, std::weak_ptr<Typeface>> open;

	Files() {
		FT_Init_FreeType(&library);
		FT_Stroker_New(library, &stroker);
		namespace fs = std::filesystem;
		// The first file of a name wins, so /usr/share comes before /usr/local. A folder that does
		// not exist sets the error and is passed over.
		for (const char* folder : {"/usr/share/fonts", "/usr/local/share/fonts"}) {
			std::error_code error;
			for (fs::recursive_directory_iterator entry(folder, fs::directory_options::skip_permission_denied, error),
			     end;
			     !error && entry != end; entry.increment(error))
				paths.emplace(entry->path().filename().string(), entry->path().string());
		}
	}
	~Files() {
		FT_Stroker_Done(stroker);
		FT_Done_FreeType(library);
	}
	static Files& All() {
		static Files files;
		return files;
	}
};

Typeface::Typeface(std::unique_ptr<Handles> handles) : handles(std::move(handles)) {}
Typeface::~Typeface() = default;

std::shared_ptr<Typeface> Typeface::Find(const std::string& file, int face) {
	Files& files = Files::All();
	// The entry is weak: it does not keep the font open, and once expired the file is opened
	// again.
	std::weak_ptr<Typeface>& known = files.open[{file, face}];
	if (std::shared_ptr<Typeface> typeface = known.lock())
		return typeface;
	const auto path = files.paths.find(file);
	auto handles = std::make_unique<Handles>();
	if (path == files.paths.end())
		return nullptr;
	handles->file = hb_blob_create_from_file(path->second.c_str());
	unsigned length = 0;
	const char* const bytes = hb_blob_get_data(handles->file, &length);
	if (FT_New_Memory_Face(files.library, reinterpret_cast<const FT_Byte*>(bytes), FT_Long(length), face,
	                       &handles->face) != 0)
		return nullptr;
	hb_face_t* shapes = hb_face_create(handles->file, unsigned(face));
	handles->shaper = hb_font_create(shapes);
	handles->buffer = hb_buffer_create();
	// HarfBuzz measures in font units unless told otherwise, so Shape divides by this: 512 units
	// of 1024 are 0.5 em.
	handles->em = float(hb_face_get_upem(shapes));
	// The shaper holds its own reference to the face.
	hb_face_destroy(shapes);
	const std::shared_ptr<Typeface> typeface(new Typeface(std::move(handles)));
	known = typeface;
	return typeface;
}

bool Typeface::Has(char32_t sign) const {
	// Glyph 0 is the one for missing signs.
	return FT_Get_Char_Index(handles->face, sign) != 0;
}

std::vector<ShapedGlyph> Typeface::Shape(std::u32string_view text) {
	hb_buffer_t* buffer = handles->buffer;
	hb_buffer_clear_contents(buffer);
	hb_buffer_add_codepoints(buffer, reinterpret_cast<const hb_codepoint_t*>(text.data()), int(text.size()), 0,
	                         int(text.size()));
	// Sets direction and script from the text itself; shaping needs both.
	hb_buffer_guess_segment_properties(buffer);
	// A typewriter shows letters one by one, so none of them may melt together.
	static const hb_feature_t features[] = {{HB_TAG('l', 'i', 'g', 'a'), 0, 0, unsigned(-1)},
	                                        {HB_TAG('c', 'l', 'i', 'g'), 0, 0, unsigned(-1)}};
	hb_shape(handles->shaper, buffer, features, 2);
	unsigned count = 0;
	const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
	const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
	std::vector<ShapedGlyph> glyphs(count);
	for (unsigned i = 0; i < count; i++)
		glyphs[i] = {infos[i].codepoint, infos[i].cluster, float(places[i].x_advance) / handles->em,
		             float(places[i].x_offset) / handles->em, float(places[i].y_offset) / handles->em};
	return glyphs;
}

// Takes over the glyph. A successful conversion replaces it by the bitmap and frees the outline, a
// failed one leaves it, so the release at the end is right for both.
static Coverage ToCoverage(FT_Glyph glyph) {
	Coverage coverage;
	if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true) == 0) {
		const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
		coverage = {drawn->left, drawn->top, int(drawn->bitmap.width), int(drawn->bitmap.rows), {}};
		coverage.rows.resize(size_t(coverage.width) * size_t(coverage.height));
		// Rows in the bitmap may be padded, so they lie a pitch apart, while ours are packed.
		for (int y = 0; y < coverage.height; y++)
			std::copy_n(drawn->bitmap.buffer + ptrdiff_t(y) * drawn->bitmap.pitch, coverage.width,
			            coverage.rows.data() + size_t(y) * size_t(coverage.width));
	}
	FT_Done_Glyph(glyph);
	return coverage;
}

Coverage Typeface::Draw(uint32_t glyph, float size, float fraction, float bold, float outline) {
	FT_Face face = handles->face;
	// FreeType counts in 64ths, and at 72 dots per inch a point is a pixel: size 20 becomes 1280.
	// The face keeps the last size, so it is set each time.
	FT_Set_Char_Size(face, 0, FT_F26Dot6(std::lround(size * 64)), 72, 72);
	if (FT_Load_Glyph(face, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0 ||
	    face->glyph->format != FT_GLYPH_FORMAT_OUTLINE)
		return {};
	if (bold > 0)
		FT_Outline_Embolden(&face->glyph->outline, FT_Pos(std::lround(bold * 64)));
	FT_Outline_Translate(&face->glyph->outline, FT_Pos(std::lround(fraction * 64)), 0);
	FT_Glyph shape = nullptr;
	if (FT_Get_Glyph(face->glyph, &shape) != 0)
		return {};
	if (outline > 0) {
		FT_Stroker stroker = Files::All().stroker;
		FT_Stroker_Set(stroker, FT_Fixed(std::lround(outline * 64)), FT_STROKER_LINECAP_ROUND,
		               FT_STROKER_LINEJOIN_ROUND, 0);
		// Replaces the shape by its outer border, which is filled when drawn: the whole letter,
		// grown by the outline's width.
		FT_Glyph_StrokeBorder(&shape, stroker, false, true);
	}
	return ToCoverage(shape);
}
