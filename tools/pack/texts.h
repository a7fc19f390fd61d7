#pragma once

#include <cstddef>
#include <string>
#include <string_view>

class Pack;

// Editors and spreadsheets save texts in other encodings than UTF-8, which damages the Japanese ones without a word.
// Reports the files of the content where that has happened, and returns false if there are any.
bool AreTextsWhole(Pack& pack);

std::string WithoutXmlComments(std::string text);  // with blanks in their place

int LineAt(std::string_view text, std::size_t at);  // from 1

// What is wrong between a text and its translation; empty if nothing is.
std::string_view TranslationProblem(std::string_view ja, std::string_view en);
