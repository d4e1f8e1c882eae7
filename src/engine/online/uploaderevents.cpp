/*
 * Defines the event types through which an upload's run reports to its target.
 */
#include "engine/online/uploaderevents.h"

namespace Ov::Uploader {

wxDEFINE_EVENT(EVT_UPLOADER, UploaderEvent);
wxDEFINE_EVENT(EVT_UPLOAD_PROGRESS, UploadProgressEvent);
wxDEFINE_EVENT(EVT_UPLOADER_LOGIN, UploaderLoginEvent);

}  // namespace Ov::Uploader
