/*
 * Storing writes the frame of an archive, with the header in open and the closing tag in close.
 * Loading builds the whole tree first and then hands its archive element to startLoading. Both
 * ways in begin with close, so one object can serve several files in turn.
 */
#include "engine/persist/xmlarchive.h"

#include <wx/stream.h>

namespace persist {

XmlArchive::~XmlArchive() {
    try {
        close();
    } catch (...) {
    }
}

void XmlArchive::open(const wxString& fileName, bool store, const void* key, int keyLength, bool dump) {
    close();
    if (store) {
        m_writer.create(fileName);
        m_writer.setKey(key, keyLength);
        m_writer.write("<?xml version=\"1.0\"?>\n<archive version=\"4.0\" sub=\"beta1\">\n");
        startStoring();
        return;
    }
    m_reader.setKey(key, keyLength);
    m_reader.openFile(fileName);
    if (dump) m_reader.dumpText(fileName + ".txt");
    parse("file " + fileName);
}

void XmlArchive::loadFromStream(wxInputStream& stream, const void* key, int keyLength) {
    close();
    m_reader.setKey(key, keyLength);
    m_reader.readFrom(stream);
    parse("file");
}

void XmlArchive::parse(const wxString& source) {
    const node* archive = m_reader.parse().findChild("archive");
    if (!archive) throw exception(source + " is not a valid persist XML archive");
    startLoading(*archive);
}

void XmlArchive::close() {
    // The reset comes before the tree goes, because startLoading was given a node of that tree.
    reset();
    m_reader.clearTree();
    if (!m_writer.isOpen()) return;
    m_writer.write("</archive>\n");
    m_writer.finish();
}

}  // namespace persist
