#pragma once
// Bitmaps in PNG files, resources and memory.

#include "platform/platform.h"

// Loading gives a bitmap of 24 bits a pixel, or of 32 with straight alpha; when it fails, the object keeps what it had.
// Saving takes 32-bit pixels as premultiplied.
class CZynPngBitmap : public CBitmap
{
public:
    static const CString& ResourceType(); // "PNG"

    BOOL Load(UINT id, HINSTANCE instance = nullptr);
    BOOL Load(LPCTSTR name, HINSTANCE instance = nullptr);
    BOOL LoadFromFile(LPCTSTR path);
    BOOL LoadFromFile(CFile& file);
    BOOL LoadFromBuffer(const BYTE* data, UINT size);

    BOOL SaveToFile(LPCTSTR path);
    BOOL SaveToFile(CFile& file);
    UINT SaveToBuffer(BYTE*& out); // the caller frees the block with delete[]; 0 when it fails
};

// Carries the decoder's own message.
class CZynPngException : public CException
{
    DECLARE_DYNAMIC(CZynPngException)

public:
    explicit CZynPngException(const CString& message = CString()) : m_message(message) {}

    BOOL GetErrorMessage(LPTSTR error, UINT maxError, UINT* helpContext = nullptr) const override;

private:
    CString m_message;
};
