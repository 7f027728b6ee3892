/*
 * Keeps a byte stream in one movable global memory block. Each MemoryStream has its own position
 * but holds the block through a shared_ptr, so a clone sees the same bytes, the same size and any
 * new handle that growth brings. Writes past the end go through SharedMemory::Resize, which fills
 * new room with zeros. The free functions wrap a caller's block or a new one, hand the block out
 * again, or fill a fresh stream with a copy of some bytes.
 */
#include "platform/com/Stream.h"

#include <algorithm>
#include <cstring>
#include <memory>

#include "platform/base/Memory.h"

namespace
{

// Several streams over one memory share it and its size, but not their positions.
struct SharedMemory {
    HGLOBAL memory = nullptr;
    ULONGLONG size = 0;
    // When set, the block is freed with the last stream that shares it; otherwise it stays the
    // caller's.
    bool owned = false;

    ~SharedMemory()
    {
        if (owned)
            GlobalFree(memory);
    }
    // Shrinking changes only the size and keeps the block. Growing again clears what follows the
    // old size, so a cut from 10 to 4 and back to 8 gives zeros at 4 to 7, not the old bytes.
    HRESULT Resize(ULONGLONG newSize)
    {
        if (newSize > INT32_MAX)
            return STG_E_MEDIUMFULL;
        SIZE_T capacity = GlobalSize(memory);
        // A block of 100 bytes asked to hold 101 becomes 150; asked to hold 400, it becomes 400.
        if (newSize > capacity) {
            // Some room to grow, so that many small writes stay cheap.
            HGLOBAL larger = GlobalReAlloc(memory, std::max<SIZE_T>(newSize, capacity + capacity / 2), GMEM_MOVEABLE);
            if (!larger)
                return STG_E_MEDIUMFULL;
            // A failed reallocation leaves the old block valid, so the handle is replaced only
            // after success.
            memory = larger;
        }
        if (newSize > size) {
            std::memset(static_cast<char*>(GlobalLock(memory)) + size, 0, newSize - size);
            GlobalUnlock(memory);
        }
        size = newSize;
        return S_OK;
    }
};

class MemoryStream : public platform::ComObject<IStream>
{
public:
    explicit MemoryStream(std::shared_ptr<SharedMemory> content, ULONGLONG position = 0)
        : m_content(std::move(content)), m_position(position)
    {
    }

    // The memory as it is, cut to the size of its content.
    HGLOBAL Memory()
    {
        // GlobalSize would count the spare room as content, so it is cut off first. If that fails,
        // the old block is still whole and is returned uncut.
        if (GlobalSize(m_content->memory) > m_content->size) {
            if (HGLOBAL exact = GlobalReAlloc(m_content->memory, m_content->size, GMEM_MOVEABLE))
                m_content->memory = exact;
        }
        return m_content->memory;
    }

    HRESULT Read(void* data, ULONG size, ULONG* read) override
    {
        if (!data)
            return E_POINTER;
        // The inner min keeps the subtraction from wrapping when the position lies past the end.
        // With size 10, position 8 and a request for 5, the count is 2; at position 15 it is 0,
        // still with S_OK.
        ULONG count = ULONG(std::min<ULONGLONG>(size, m_content->size - std::min(m_position, m_content->size)));
        if (count) {
            std::memcpy(data, static_cast<char*>(GlobalLock(m_content->memory)) + m_position, count);
            GlobalUnlock(m_content->memory);
        }
        m_position += count;
        if (read)
            *read = count;
        return S_OK;
    }
    HRESULT Write(const void* data, ULONG size, ULONG* written) override
    {
        if (written)
            *written = 0;
        if (!data)
            return E_POINTER;
        // A write past the end leaves zeros in the gap: size 10, position 15 and 5 bytes give size
        // 20, with zeros at 10 to 14.
        if (m_position + size > m_content->size) {
            if (HRESULT result = m_content->Resize(m_position + size); FAILED(result))
                return result;
        }
        if (size) {
            std::memcpy(static_cast<char*>(GlobalLock(m_content->memory)) + m_position, data, size);
            GlobalUnlock(m_content->memory);
        }
        m_position += size;
        if (written)
            *written = size;
        return S_OK;
    }
    HRESULT Seek(LARGE_INTEGER move, DWORD origin, ULARGE_INTEGER* position) override
    {
        if (origin > STREAM_SEEK_END)
            return STG_E_INVALIDFUNCTION;
        ULONGLONG from = origin == STREAM_SEEK_SET ? 0 : origin == STREAM_SEEK_CUR ? m_position : m_content->size;
        // Signed, so that a move to before the start shows as negative and is refused with the
        // position unchanged. A target past the end is allowed.
        LONGLONG target = LONGLONG(from) + move.QuadPart;
        if (target < 0)
            return STG_E_INVALIDFUNCTION;
        m_position = ULONGLONG(target);
        if (position)
            position->QuadPart = m_position;
        return S_OK;
    }
    // Positions stay where they are, even when they now lie past the end.
    HRESULT SetSize(ULARGE_INTEGER size) override { return m_content->Resize(size.QuadPart); }
    HRESULT CopyTo(IStream* target, ULARGE_INTEGER size, ULARGE_INTEGER* read, ULARGE_INTEGER* written) override
    {
        if (!target)
            return E_POINTER;
        ULONGLONG done = 0, stored = 0;
        HRESULT result = S_OK;
        char buffer[16384];
        // Advances this stream's own position. For 40000 bytes the parts are 16384, 16384 and
        // 7232; a size beyond the content simply ends at the first empty read.
        while (done < size.QuadPart && result == S_OK) {
            ULONG part = 0, put = 0;
            Read(buffer, ULONG(std::min<ULONGLONG>(sizeof buffer, size.QuadPart - done)), &part);
            if (!part)
                break;
            result = target->Write(buffer, part, &put);
            done += part;
            stored += put;
        }
        if (read)
            read->QuadPart = done;
        if (written)
            written->QuadPart = stored;
        return result;
    }
    HRESULT Commit(DWORD) override { return S_OK; }
    HRESULT Revert() override { return S_OK; }
    HRESULT LockRegion(ULARGE_INTEGER, ULARGE_INTEGER, DWORD) override { return STG_E_INVALIDFUNCTION; }
    HRESULT UnlockRegion(ULARGE_INTEGER, ULARGE_INTEGER, DWORD) override { return STG_E_INVALIDFUNCTION; }
    HRESULT Stat(STATSTG* status, DWORD) override
    {
        if (!status)
            return E_POINTER;
        *status = {};
        // The name stays null whatever the flags ask, so the caller has none to free.
        status->type = STGTY_STREAM;
        status->cbSize.QuadPart = m_content->size;
        return S_OK;
    }
    HRESULT Clone(IStream** copy) override
    {
        if (!copy)
            return E_POINTER;
        *copy = new MemoryStream(m_content, m_position);
        return S_OK;
    }

private:
    std::shared_ptr<SharedMemory> m_content;
    ULONGLONG m_position;
};

}

HRESULT CreateStreamOnHGlobal(HGLOBAL memory, BOOL deleteOnRelease, IStream** stream)
{
    if (!stream)
        return E_INVALIDARG;
    *stream = nullptr;
    auto content = std::make_shared<SharedMemory>();
    content->memory = memory ? memory : GlobalAlloc(GMEM_MOVEABLE, 0);
    if (!content->memory)
        return E_OUTOFMEMORY;
    content->size = GlobalSize(content->memory);
    // Set last, so that the early return above destroys the content without freeing anything.
    content->owned = deleteOnRelease;
    *stream = new MemoryStream(std::move(content));
    return S_OK;
}

HRESULT GetHGlobalFromStream(IStream* stream, HGLOBAL* memory)
{
    // Gives null for a null stream and for an IStream of another class, whose memory can't be
    // known here.
    auto own = dynamic_cast<MemoryStream*>(stream);
    if (!own || !memory)
        return E_INVALIDARG;
    *memory = own->Memory();
    return S_OK;
}

IStream* SHCreateMemStream(const BYTE* data, UINT size)
{
    CComPtr<IStream> stream;
    if (FAILED(CreateStreamOnHGlobal(nullptr, TRUE, &stream)))
        return nullptr;
    if (data && size) {
        if (FAILED(stream->Write(data, size, nullptr)))
            return nullptr;
        // Write left the position at the end; the caller is to read from the start.
        stream->Seek({}, STREAM_SEEK_SET, nullptr);
    }
    // Hands the one reference to the caller; on the failing paths above, the CComPtr releases it.
    return stream.Detach();
}
