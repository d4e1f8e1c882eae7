#pragma once

#include <wx/string.h>

#include <functional>
#include <memory>

struct evp_md_ctx_st;

namespace Ov {

/// The digest of files of any size.
class MessageDigest {
public:
    static constexpr int sha1 = 0;
    /// Throws std::runtime_error for any other kind.
    explicit MessageDigest(int kind);

    /// False when the file can't be read to its end, or the reading was stopped.
    bool addFile(const wxString& path, const std::function<bool()>& isStopped = {});
    /// In small letters. Nothing can be added afterwards.
    wxString hex();

private:
    std::unique_ptr<evp_md_ctx_st, void (*)(evp_md_ctx_st*)> m_context;
    wxString m_hex;
};

}  // namespace Ov
