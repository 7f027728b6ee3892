#pragma once
// Bitmaps in PNG files, resources and memory.

#include "platform/platform.h"

// Loading gives a bitmap of 24 bits a pixel, or of 32 with straight alpha; when it fails, the object keeps what it had.
// Saving takes 32-bit pixels as premultiplied.
class CZynPngBitmap : public CBitmap
{
public:
    static const CString& ResourceType(); // "PNG"

    BOOL Load(UINT nId, HINSTANCE hInstance = nullptr);
    BOOL Load(LPCTSTR lpszName, HINSTANCE hInstance = nullptr);
    BOOL LoadFromFile(LPCTSTR lpszPath);
    BOOL LoadFromFile(CFile& file);
    BOOL LoadFromBuffer(const BYTE* pData, UINT nSize);

    BOOL SaveToFile(LPCTSTR lpszPath);
    BOOL SaveToFile(CFile& file);
    UINT SaveToBuffer(BYTE*& pOut); // the caller frees the block with delete[]; 0 when it fails
};

// Carries the decoder's own message.
class CZynPngException : public CException
{
    DECLARE_DYNAMIC(CZynPngException)

public:
    explicit CZynPngException(const CString& message = CString()) : m_message(message) {}

    BOOL GetErrorMessage(LPTSTR lpszError, UINT nMaxError, UINT* pnHelpContext = nullptr) const override;

private:
    CString m_message;
};
