#pragma once

#include "engine/persist/archivecursor.h"
#include "engine/persist/xmlreader.h"

class wxInputStream;

namespace persist {

/// A file of stored objects: enciphered XML. One thread uses it from open to close. Opening for storing
/// replaces the file at once, so write beside a file that matters and rename.
/// A file that is no archive throws a TextException for the user; other failures are OvException (file
/// and cipher) and persist::exception (content).
class XmlArchive : public ArchiveCursor {
public:
    XmlArchive() = default;
    /// Ends a stored file properly, but keeps quiet when that fails: call close to know.
    ~XmlArchive();

    /// With dump, the deciphered text is also written beside the file, with ".txt" at the end of its name.
    void open(const wxString& fileName, bool store, const void* key, int keyLength, bool dump = false);
    void loadFromStream(wxInputStream& stream, const void* key, int keyLength);
    void close();

private:
    void parse(const wxString& source);

    XmlReader m_reader;
};

}  // namespace persist
