#pragma once

class OvDoc;

/// Writes into a book what people would where it asks for words: a title and recipes, both of very different
/// lengths. The title is another one for each number.
void writeSampleTexts(OvDoc& book, int number);
