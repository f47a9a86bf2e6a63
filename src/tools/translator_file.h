#pragma once

#include <string>

namespace TranslatorFile {

// Writes the file of this language anew: an entry for each text of the game with its Korean and English, in the order
// of the features' files, and what was translated already. Texts that the game has no more leave it.
void Write(const std::string& code);

} // namespace TranslatorFile
