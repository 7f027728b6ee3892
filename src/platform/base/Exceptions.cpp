/*
 * Builds the exceptions, throws them and puts their failures into words. The AfxThrow functions at
 * the end create an object and throw its address, and the catcher gets its text through
 * GetErrorMessage or ReportError, which both draw on the virtual Reason(). For files, an errno
 * value is first turned into a Windows error code and then into a cause, and the cause picks the
 * sentence from a table. The causes are therefore tied to the order of the tables in this code.
 */
#include "platform/base/Exceptions.h"

#include "platform/system/Errors.h"

int AfxMessageBox(LPCWSTR text, UINT type, UINT helpId);

IMPLEMENT_DYNAMIC(CException, CObject)
IMPLEMENT_DYNAMIC(CMemoryException, CException)
IMPLEMENT_DYNAMIC(CNotSupportedException, CException)
IMPLEMENT_DYNAMIC(CResourceException, CException)
IMPLEMENT_DYNAMIC(CInvalidArgException, CException)
IMPLEMENT_DYNAMIC(CUserException, CException)
IMPLEMENT_DYNAMIC(COleException, CException)
IMPLEMENT_DYNAMIC(CFileException, CException)
IMPLEMENT_DYNAMIC(CArchiveException, CException)

void CException::Delete()
{
    // The flag is FALSE for an object that did not come from new, such as the static one in
    // AfxThrowMemoryException, where a delete would hit storage that is not on the heap.
    if (m_bAutoDelete)
        delete this;
}

BOOL CException::GetErrorMessage(LPWSTR text, UINT size, UINT* helpContext) const
{
    if (helpContext)
        *helpContext = 0;
    CString reason = Reason();
    // The size counts the terminator, so a size of 10 leaves room for 9 characters and a longer
    // reason is cut. The result tells whether there was a reason, not whether it fitted.
    lstrcpynW(text, reason, int(size));
    return !reason.IsEmpty();
}

int CException::ReportError(UINT type, UINT messageId)
{
    // The exception's own reason comes first, then the caller's string resource, then a fixed
    // sentence. A messageId of 0 skips the resource.
    CString text = Reason();
    if (text.IsEmpty() && !(messageId && text.LoadString(messageId)))
        text = u"No error message is available.";
    return AfxMessageBox(text, type, 0);
}

CString CMemoryException::Reason() const
{
    return u"Out of memory.";
}

CString CNotSupportedException::Reason() const
{
    return u"An unsupported operation was attempted.";
}

CString CResourceException::Reason() const
{
    return u"A required resource was unavailable.";
}

CString CInvalidArgException::Reason() const
{
    return u"An invalid argument was encountered.";
}

CString COleException::Reason() const
{
    CString text;
    // The code is shown as eight hex digits, so E_FAIL gives 0x80004005.
    text.Format(u"The operation failed with the code 0x%08X.", m_sc);
    return text;
}

CString CFileException::Reason() const
{
    // Indexed by the causes in CFileException's enum, so both must keep the same order:
    // fileNotFound is 2 and picks "%s was not found."
    static constexpr const char16_t* Reasons[] = {
        u"No error occurred.",
        u"An unknown error occurred while accessing %s.",
        u"%s was not found.",
        u"%s contains an incorrect path.",
        u"Could not open %s because there are too many open files.",
        u"Access to %s was denied.",
        u"An incorrect file handle was associated with %s.",
        u"Could not remove %s because it is the current directory.",
        u"Could not create %s because the directory is full.",
        u"Seek failed on %s.",
        u"Encountered a hardware I/O error while accessing %s.",
        u"%s is being used by another program.",
        u"A locking violation occurred while accessing %s.",
        u"Disk full while accessing %s.",
        u"Attempted to access %s past its end.",
    };
    // Callers may pass any int as the cause. With 15 sentences, -1 or 15 falls back to
    // genericException instead of reading outside the table.
    bool known = m_cause >= 0 && m_cause < int(std::size(Reasons));
    const char16_t* reason = Reasons[known ? m_cause : genericException];
    // OsErrorToException folds this code into badPath, so the more exact sentence has to be chosen
    // by the system's code, which overrules the cause.
    if (DWORD(m_lOsError) == ERROR_FILENAME_EXCED_RANGE)
        reason = u"%s has too long a name.";
    CString text;
    text.Format(reason, m_strFileName.IsEmpty() ? u"the file" : m_strFileName);
    text.SetAt(0, towupper(text[0]));
    return text;
}

int CFileException::OsErrorToException(LONG osError)
{
    // As a DWORD, the -1 for an unknown code becomes 0xFFFFFFFF, matches no case and ends as
    // genericException.
    switch (DWORD(osError)) {
    case ERROR_SUCCESS: return none;
    case ERROR_FILE_NOT_FOUND: return fileNotFound;
    case ERROR_PATH_NOT_FOUND:
    case ERROR_INVALID_NAME:
    case ERROR_DIRECTORY:
    case ERROR_FILENAME_EXCED_RANGE: return badPath;
    case ERROR_TOO_MANY_OPEN_FILES: return tooManyOpenFiles;
    // Several codes share one cause here, so a file that already exists reads as denied access.
    // Whoever must tell them apart has to look at m_lOsError.
    case ERROR_ACCESS_DENIED:
    case ERROR_WRITE_PROTECT:
    case ERROR_FILE_EXISTS:
    case ERROR_ALREADY_EXISTS: return accessDenied;
    case ERROR_INVALID_HANDLE: return invalidFile;
    case ERROR_INVALID_PARAMETER: return badSeek;
    case ERROR_READ_FAULT:
    case ERROR_WRITE_FAULT: return hardIO;
    case ERROR_SHARING_VIOLATION: return sharingViolation;
    case ERROR_LOCK_VIOLATION: return lockViolation;
    case ERROR_DISK_FULL: return diskFull;
    case ERROR_HANDLE_EOF: return endOfFile;
    default: return genericException;
    }
}

int CFileException::ErrnoToException(int error)
{
    // Going through the Windows code keeps the switch above as the one place where causes are
    // assigned.
    return OsErrorToException(LONG(platform::ErrorFromErrno(error)));
}

void CFileException::ThrowOsError(LONG osError, LPCWSTR fileName)
{
    // The raw code travels along with the cause, because Reason() looks at both.
    AfxThrowFileException(OsErrorToException(osError), osError, fileName);
}

void CFileException::ThrowErrno(int error, LPCWSTR fileName)
{
    ThrowOsError(LONG(platform::ErrorFromErrno(error)), fileName);
}

CString CArchiveException::Reason() const
{
    // Follows the order of CArchiveException's enum, from none at 0 to bufferFull at 8; a cause
    // outside that range is worded as genericException.
    static constexpr const char16_t* Reasons[] = {
        u"No error occurred.",
        u"An unknown error occurred while accessing %s.",
        u"An attempt was made to write to the reading %s.",
        u"An attempt was made to access %s past its end.",
        u"An attempt was made to read from the writing %s.",
        u"%s has a bad format.",
        u"%s contained an unexpected object.",
        u"%s contains an incorrect schema.",
        u"%s is too large.",
    };
    bool known = m_cause >= 0 && m_cause < int(std::size(Reasons));
    CString text;
    text.Format(Reasons[known ? m_cause : genericException], m_strFileName.IsEmpty() ? u"the file" : m_strFileName);
    text.SetAt(0, towupper(text[0]));
    return text;
}

void AfxThrowMemoryException()
{
    // Made beforehand, since there may be no memory for it.
    static CMemoryException exception(FALSE);
    // The same object is thrown each time and stays alive after the catch, since it was made with
    // FALSE and Delete() leaves it alone.
    throw &exception;
}

void AfxThrowNotSupportedException()
{
    throw new CNotSupportedException;
}

void AfxThrowResourceException()
{
    throw new CResourceException;
}

void AfxThrowInvalidArgException()
{
    throw new CInvalidArgException;
}

void AfxThrowUserException()
{
    // This class has no Reason() of its own, so GetErrorMessage returns FALSE for it.
    throw new CUserException;
}

void AfxThrowOleException(HRESULT result)
{
    auto exception = new COleException;
    // Replaces the E_FAIL that a new object starts with.
    exception->m_sc = result;
    throw exception;
}

void AfxThrowFileException(int cause, LONG osError, LPCWSTR fileName)
{
    throw new CFileException(cause, osError, fileName);
}

void AfxThrowArchiveException(int cause, LPCWSTR fileName)
{
    throw new CArchiveException(cause, fileName);
}
