/*
 * Feeds a block of memory to libmng through callbacks and has it paint straight into an Image.
 * decode() keeps a Decoding record on its stack and hands it over as user data, from which the
 * callbacks get it back through of(). The header callback makes the canvas, so it has to run
 * before the library asks for canvas lines. The library's result code is turned into a Magick
 * exception at the end of decode().
 */
#include "engine/image/jngdecoder.h"

#include <Magick++.h>
// libmng keeps its own names for what lcms and jpeglib bring along
#include <libmng.h>

#include <algorithm>
#include <chrono>
#include <cstring>
#include <memory>

namespace Ov {
namespace {

constexpr int64_t maxPixels = 100'000'000;  // a header may claim any size

struct Decoding {
    const uint8_t* data;
    size_t left;
    Image canvas;
};

Decoding& of(mng_handle handle) {
    return *static_cast<Decoding*>(mng_get_userdata(handle));
}

mng_ptr allocate(mng_size_t size) {
    // libmng counts on zeroed memory, hence calloc.
    return std::calloc(1, size);
}
void release(mng_ptr memory, mng_size_t) {
    std::free(memory);
}
mng_bool openStream(mng_handle) {
    return MNG_TRUE;
}
mng_bool closeStream(mng_handle) {
    return MNG_TRUE;
}

mng_bool readData(mng_handle handle, mng_ptr buffer, mng_uint32 size, mng_uint32p read) {
    Decoding& decoding = of(handle);
    *read = mng_uint32(std::min<size_t>(size, decoding.left));
    // Near the end fewer bytes are given than asked for: with 10 left and 16 wanted, read becomes
    // 10 and left 0. The answer is still true, so the library learns of the end from the count.
    std::memcpy(buffer, decoding.data, *read);
    decoding.data += *read;
    decoding.left -= *read;
    return MNG_TRUE;
}

mng_bool processHeader(mng_handle handle, mng_uint32 width, mng_uint32 height) {
    // Counted in 64 bits, so that the product can't overflow: 10000 by 10000 just passes, 20000 by
    // 6000 is refused. MNG_FALSE makes the reading fail before memory is taken.
    if (width == 0 || height == 0 || width > 65535 || height > 65535 || int64_t(width) * height > maxPixels) {
        return MNG_FALSE;
    }
    of(handle).canvas = Image(int(width), int(height));
    // The layout in which Image holds its pixels, so that getCanvasLine can hand out its rows
    // directly.
    return mng_set_canvasstyle(handle, MNG_CANVAS_BGRA8) == MNG_NOERROR;
}

mng_ptr getCanvasLine(mng_handle handle, mng_uint32 line) {
    return of(handle).canvas.row(int(line));
}
mng_bool refresh(mng_handle, mng_uint32, mng_uint32, mng_uint32, mng_uint32) {
    return MNG_TRUE;
}
mng_bool setTimer(mng_handle, mng_uint32) {
    return MNG_TRUE;
}

mng_uint32 getTickCount(mng_handle) {
    using namespace std::chrono;
    // A steady clock doesn't jump when the time of day is set. The 32 bits wrap after about 49
    // days.
    return mng_uint32(duration_cast<milliseconds>(steady_clock::now().time_since_epoch()).count());
}

struct Cleanup {
    void operator()(mng_handle handle) const { mng_cleanup(&handle); }
};

}  // namespace

bool JngDecoder::isJng(const void* data, size_t length) {
    // The length is tested first, since eight bytes are compared.
    return length > 7 && std::memcmp(data, "\x8BJNG\r\n\x1A\n", 8) == 0;
}

Image JngDecoder::decode(const void* data, size_t length) {
    Decoding decoding{static_cast<const uint8_t*>(data), length, Image()};
    const std::unique_ptr<std::remove_pointer_t<mng_handle>, Cleanup> handle(
        mng_initialize(&decoding, allocate, release, nullptr));
    if (!handle) throw Magick::ErrorResourceLimit("couldn't allocate a new mng handle");
    mng_setcb_openstream(handle.get(), openStream);
    mng_setcb_closestream(handle.get(), closeStream);
    mng_setcb_readdata(handle.get(), readData);
    mng_setcb_gettickcount(handle.get(), getTickCount);
    mng_setcb_settimer(handle.get(), setTimer);
    mng_setcb_processheader(handle.get(), processHeader);
    mng_setcb_getcanvasline(handle.get(), getCanvasLine);
    mng_setcb_refresh(handle.get(), refresh);
    // Nobody asks for them later, and from a damaged text the library would copy 4 GB.
    mng_set_storechunks(handle.get(), MNG_FALSE);

    const mng_retcode result = mng_readdisplay(handle.get());
    // For an animation the library would now wait for its timer; here nobody wakes it, and what
    // has been painted so far counts as the picture.
    const bool isDone = result == MNG_NOERROR || result == MNG_NEEDTIMERWAIT;
    if (isDone && decoding.canvas.isOk()) return std::move(decoding.canvas);
    // The reading went well, but no header came by, so the canvas was never made.
    if (isDone) throw Magick::ErrorCorruptImage("no header");
    mng_int8 severity = 0;
    mng_chunkid chunk = 0;
    mng_uint32 sequence = 0;
    mng_int32 detail1 = 0, detail2 = 0;
    mng_pchar text = nullptr;
    mng_getlasterror(handle.get(), &severity, &chunk, &sequence, &detail1, &detail2, &text);
    throw Magick::ErrorCorruptImage(text ? text : "not a JNG picture");
}

}  // namespace Ov
