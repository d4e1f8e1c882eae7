#pragma once

#include <wx/string.h>

#include <atomic>
#include <cstdint>
#include <memory>

class OvDoc;
class wxEvtHandler;

namespace Ov {

/// A piece of work that a queue runs on one of its threads and then hands back to the window thread.
/// It keeps the document it was made for alive.
class WorkItem {
public:
    /// What `run` answers.
    enum RunResult {
        RunDone = 0,     ///< deliver the item
        RunStop = 1,     ///< end the worker (an asynchronous queue: all of them)
        RunFailed = 2,   ///< the same, with the reason in the message
        RunDiscard = 3,  ///< nothing to deliver
    };

    /// The tag is the owner's: mostly the queue's generation when the item was made.
    explicit WorkItem(std::intptr_t tag = 0);
    virtual ~WorkItem();
    WorkItem& operator=(const WorkItem&) = delete;

    virtual std::unique_ptr<WorkItem> clone() const = 0;
    /// Called on a worker thread, with the queue's owner: touch no window.
    virtual int run(wxEvtHandler* owner) = 0;
    /// Who gets the finished item; null: the queue's owner.
    virtual wxEvtHandler* getTargetHandler() const { return nullptr; }
    /// Whether the other item, which may be null, would do the same again.
    virtual bool isSameJob(const WorkItem* other) const = 0;
    virtual wxString getName() const = 0;

    std::intptr_t getTag() const { return m_tag; }
    const std::shared_ptr<OvDoc>& getDoc() const { return m_doc; }
    const wxString& getMessage() const { return m_message; }

    /// Long work asks this now and then and returns early.
    bool isCancelled() const;
    void setCancelled(bool cancelled);
    /// Set by the worker while it runs the item, null before and after.
    void setCancelFlag(std::atomic<bool>* flag) { m_cancelFlag = flag; }

    /// Asked for the current document whenever an item is made; filled in by whoever keeps the document.
    using DocumentSource = std::shared_ptr<OvDoc> (*)();
    static void setDocumentSource(DocumentSource source);

protected:
    /// A copy starts without a message.
    WorkItem(const WorkItem& other);
    void setMessage(const wxString& message) { m_message = message; }

private:
    std::intptr_t m_tag;
    std::atomic<bool>* m_cancelFlag = nullptr;
    wxString m_message;
    std::shared_ptr<OvDoc> m_doc;
};

}  // namespace Ov
