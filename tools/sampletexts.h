#pragma once

class OvDoc;

/// Writes into a book what people would where it asks for words: a title, and recipes of very different
/// lengths.
void writeSampleTexts(OvDoc& book);
