/*
 * Declares a base exception and its kinds, together with the functions that throw them. The base
 * turns a reason into a message and decides whether the object may be deleted; the derived classes
 * supply the reason, some of them from a code they carry. Code that fails calls a throw function,
 * and the catcher asks for the text before it lets go of the object.
 */
#pragma once
// What the class library throws, always as a pointer: whoever catches one ends with Delete().

#include "platform/base/Object.h"
#include "platform/base/String.h"

class CException : public CObject
{
    DECLARE_DYNAMIC(CException)
public:
    // The default suits objects made with new; pass FALSE for one with static storage.
    explicit CException(BOOL autoDelete = TRUE) : m_bAutoDelete(autoDelete) {}
    // After this call a heap object is gone, so read its cause and text first.
    void Delete();
    // Returns FALSE and copies an empty text when Reason() is empty; helpContext, if given, is set
    // to 0.
    virtual BOOL GetErrorMessage(LPWSTR text, UINT size, UINT* helpContext = nullptr) const;
    // Shows the reason in a message box.
    virtual int ReportError(UINT type = 0, UINT messageId = 0);

protected:
    // The reason in words a user understands; empty when there is none.
    virtual CString Reason() const { return {}; }
    BOOL m_bAutoDelete;
};

class CMemoryException : public CException
{
    DECLARE_DYNAMIC(CMemoryException)
public:
    using CException::CException;

protected:
    CString Reason() const override;
};

class CNotSupportedException : public CException
{
    DECLARE_DYNAMIC(CNotSupportedException)
protected:
    CString Reason() const override;
};

class CResourceException : public CException
{
    DECLARE_DYNAMIC(CResourceException)
protected:
    CString Reason() const override;
};

class CInvalidArgException : public CException
{
    DECLARE_DYNAMIC(CInvalidArgException)
protected:
    CString Reason() const override;
};

// Ends an operation that has already told the user why.
class CUserException : public CException
{
    DECLARE_DYNAMIC(CUserException)
};

class COleException : public CException
{
    DECLARE_DYNAMIC(COleException)
public:
    HRESULT m_sc = E_FAIL;

protected:
    CString Reason() const override;
};

class CFileException : public CException
{
    DECLARE_DYNAMIC(CFileException)
public:
    // The values are indexes into the sentences of CFileException::Reason(), so a new cause needs
    // its sentence at the same place there.
    enum {
        none,
        genericException,
        fileNotFound,
        badPath,
        tooManyOpenFiles,
        accessDenied,
        invalidFile,
        removeCurrentDir,
        directoryFull,
        badSeek,
        hardIO,
        sharingViolation,
        lockViolation,
        diskFull,
        endOfFile
    };

    explicit CFileException(int cause = none, LONG osError = -1, LPCWSTR fileName = nullptr)
        : m_cause(cause), m_lOsError(osError), m_strFileName(fileName)
    {
    }
    static int OsErrorToException(LONG osError);
    static int ErrnoToException(int error);
    [[noreturn]] static void ThrowOsError(LONG osError, LPCWSTR fileName = nullptr);
    [[noreturn]] static void ThrowErrno(int error, LPCWSTR fileName = nullptr);

    // Public and writable because CFile::Open fills in an exception object that the caller
    // provides, instead of throwing one.
    int m_cause;
    LONG m_lOsError; // as GetLastError tells it, or -1
    // When empty, the message speaks of "the file" instead.
    CString m_strFileName;

protected:
    CString Reason() const override;
};

class CArchiveException : public CException
{
    DECLARE_DYNAMIC(CArchiveException)
public:
    // Also indexes into a table, the one in CArchiveException::Reason(). The numbers differ from
    // those of CFileException: endOfFile is 3 here and 14 there.
    enum { none, genericException, readOnly, endOfFile, writeOnly, badIndex, badClass, badSchema, bufferFull };

    explicit CArchiveException(int cause = none, LPCWSTR fileName = nullptr) : m_cause(cause), m_strFileName(fileName)
    {
    }

    int m_cause;
    CString m_strFileName;

protected:
    CString Reason() const override;
};

// Since these do not return, a caller needs no return statement after them.
[[noreturn]] void AfxThrowMemoryException();
[[noreturn]] void AfxThrowNotSupportedException();
[[noreturn]] void AfxThrowResourceException();
[[noreturn]] void AfxThrowInvalidArgException();
[[noreturn]] void AfxThrowUserException();
[[noreturn]] void AfxThrowOleException(HRESULT result);
// Leave osError at -1 when the failure did not come from the system.
[[noreturn]] void AfxThrowFileException(int cause, LONG osError = -1, LPCWSTR fileName = nullptr);
[[noreturn]] void AfxThrowArchiveException(int cause, LPCWSTR fileName = nullptr);
