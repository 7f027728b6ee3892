// Device contexts of printers, and the jobs that begin and end with them.

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>

#include "platform/base/String.h"
#include "platform/gdi/DeviceContext.h"
#include "platform/gdi/PageSurface.h"
#include "platform/gdi/Printers.h"
#include "platform/system/Errors.h"
#include "platform/system/Paths.h"
#include "platform/user/Windows.h"

namespace platform
{

// What a printer's device context works for. A file appears under its name when it is whole.
class PrinterJob
{
public:
    PrinterJob(Printer printer, const DEVMODE& mode) : printer(std::move(printer)), mode(mode) {}
    ~PrinterJob() { Cancel(); }
    PrinterJob(const PrinterJob&) = delete;

    bool IsOpen() const { return m_file >= 0; }
    int Begin(std::u16string_view title, std::u16string_view path);
    void BeginPage(const host::PaperSize& size) { document->BeginPage(size); }
    int End(); // an errno value, or 0
    void Cancel();

    Printer printer;
    DEVMODE mode;
    ABORTPROC abortProcedure = nullptr;
    std::shared_ptr<host::PaperDocument> document;
    bool isInPage = false;

private:
    int Deliver();

    std::u16string m_title;
    // Deliver goes by m_target: empty means the spooler. While m_temporary isn't empty, Cancel
    // removes the file of that name.
    std::string m_target, m_temporary; // of a file
    int m_file = -1;
};

// Only opens the file and the document on it; the result goes out in End. Without a path the job
// is collected in a file that has no name and vanishes when its descriptor is closed. With one
// it's written beside its target.
int PrinterJob::Begin(std::u16string_view title, std::u16string_view path)
{
    m_title = title;
    PrinterComplaint().clear();
    if (path.empty()) {
        std::u16string folder(MAX_PATH, 0);
        folder.resize(GetTempPathW(DWORD(folder.size()), folder.data()));
        m_file = open(paths::ToNative(folder).c_str(), O_TMPFILE | O_RDWR | O_CLOEXEC, 0600);
        if (m_file < 0) { // not every file system can
            std::string name = paths::ToNative(paths::Join(folder, u"printXXXXXX"));
            m_file = mkostemp(name.data(), O_CLOEXEC);
            if (m_file >= 0)
                unlink(name.c_str());
        }
    } else {
        const std::u16string target = paths::Canonical(path);
        if (_waccess(target.c_str(), 0) == 0 && _waccess(target.c_str(), 2) != 0)
            return EACCES; // the folder alone would let the file be replaced
        m_target = paths::ToNative(target);
        // In the target's own folder, because rename can't move a file to another file system.
        // mkostemp writes the name it chose over the X's in this string.
        m_temporary = m_target + ".XXXXXX";
        m_file = mkostemp(m_temporary.data(), O_CLOEXEC);
        // Nothing was created, so Cancel must not find a name to unlink.
        if (m_file < 0)
            m_temporary.clear();
    }
    if (m_file < 0)
        return errno;
    document = host::PaperDocument::Create(m_file, title);
    return 0;
}

// Returns the first error of finishing and delivering. Cancel runs either way: after a success
// Deliver has cleared m_temporary, so there's nothing to remove; after a failure the unfinished
// file goes, and an older one at the target stays as it was.
int PrinterJob::End()
{
    if (!IsOpen())
        return EBADF;
    int error = document->Finish();
    if (!error)
        error = Deliver();
    Cancel();
    return error;
}

int PrinterJob::Deliver()
{
    if (m_target.empty()) {
        // No complaint means success. Otherwise its text is left in PrinterComplaint, and ENODEV
        // stands for it in the error code.
        const auto complaint = host::SendToSpooler(printer.queue, JobOf(printer, mode, m_title), m_file);
        PrinterComplaint() = FromUtf8(complaint.value_or(""));
        return complaint ? ENODEV : 0;
    }
    struct stat old {
    };
    mode_t mask = umask(0);
    umask(mask);
    // mkostemp makes files for their owner alone. A replaced file passes on its permissions; a new
    // one gets the usual ones, 0644 with a mask of 022.
    fchmod(m_file, stat(m_target.c_str(), &old) == 0 ? old.st_mode & 0777 : 0666 & ~mask);
    // The contents have to be on the disk before the name points to them, or a crash could leave a
    // broken file in place of the old one. EINVAL comes from files that can't be synced.
    if (fsync(m_file) != 0 && errno != EINVAL)
        return errno;
    if (rename(m_temporary.c_str(), m_target.c_str()) != 0)
        return errno;
    m_temporary.clear();
    return 0;
}

// Can be called more than once, also without an open file, since each step leaves an empty state
// behind. Printer, mode and abort procedure stay, so the job can begin again.
void PrinterJob::Cancel()
{
    document = nullptr;
    isInPage = false;
    if (!m_temporary.empty())
        unlink(m_temporary.c_str());
    m_temporary.clear();
    m_target.clear();
    if (m_file >= 0)
        close(std::exchange(m_file, -1));
}

namespace
{

DeviceContext* FindPrinterDC(HDC dc)
{
    auto context = FindDC(dc);
    if (context && context->job)
        return context;
    SetLastError(ERROR_INVALID_HANDLE);
    return nullptr;
}

// Only for contexts whose surface was made by SetPage, as the cast checks nothing.
PageSurface& PageOf(DeviceContext& dc)
{
    return static_cast<PageSurface&>(*dc.surface);
}

void SetPage(DeviceContext& dc, const host::PaperSize& size)
{
    dc.paperSize = std::make_shared<host::PaperSize>(size);
    dc.surface = std::make_shared<PageSurface>(size.printable);
    dc.visible = Region(RECT{0, 0, size.printable.cx, size.printable.cy});
    dc.width = size.printable.cx;
    dc.ClipChanged();
}

// Turns an errno value into a result of the printing functions: 1 for no error, otherwise a code
// below 0, with the last error set. A full disk, a used up quota and a file grown too large all
// give SP_OUTOFDISK.
int Answer(int error)
{
    if (!error)
        return 1;
    SetLastError(error == ENODEV ? ERROR_INVALID_PRINTER_NAME : ErrorFromErrno(error));
    return error == ENOSPC || error == EDQUOT || error == EFBIG ? SP_OUTOFDISK
           : error == ENOMEM                                    ? SP_OUTOFMEMORY
                                                                : SP_ERROR;
}

// Paper whose pixels are another device context's. They are told of at the end.
std::shared_ptr<host::Paper> PaperOn(DeviceContext& output, host::PaperPoint corner, host::PaperPoint scale)
{
    const RECT visible = output.Clip().Bounds();
    if (!output.surface || visible.left >= visible.right)
        return nullptr;
    auto surface = output.surface;
    // The clip counts from the context's origin, the rows from the surface's: with an origin at
    // 100 and a clip from 10, the pixels begin at 110.
    const RECT area{visible.left + output.origin.x, visible.top + output.origin.y, visible.right + output.origin.x,
                    visible.bottom + output.origin.y};
    const bool isWindow = !output.isMemory;
    if (isWindow)
        surface->Prepare(area);
    // The paper draws straight into the surface's rows. Its pixel 0 is the clip's left edge, so
    // the corner moves along: 30 with a clip from 10 becomes 20.
    auto paper = host::ShowPaper(surface->Row(area.top) + area.left, surface->stride, area.right - area.left,
                                 area.bottom - area.top, {corner.x - visible.left, corner.y - visible.top}, scale);
    // The captured pointer keeps the surface alive as long as the paper. The paper is deleted
    // first, so that whatever it still draws is there when the alpha is cleared and the change is
    // reported.
    return {paper.release(), [=](host::Paper* ended) {
                delete ended;
                if (!isWindow)
                    return;
                for (LONG y = area.top; y < area.bottom; ++y) // a window's pixels have no alpha
                    for (LONG x = area.left; x < area.right; ++x)
                        surface->Row(y)[x] &= 0xFFFFFF;
                surface->Changed(area);
            }};
}

}

HDC CreatePreviewDC(HDC printer, HDC output, host::PaperPoint corner, host::PaperPoint scale)
{
    auto from = FindDC(printer), to = FindDC(output);
    if (!from || !from->paperSize)
        return nullptr;
    auto context = std::make_shared<DeviceContext>();
    SetPage(*context, *from->paperSize);
    context->state = from->state;
    context->saved = from->saved; // one number must restore both
    // It gets no job, so FindPrinterDC refuses it and StartDoc fails, while Escape still answers
    // from its paper size.
    context->isPreview = true;
    if (auto paper = to ? PaperOn(*to, corner, scale) : nullptr)
        PageOf(*context).SetPaper(std::move(paper));
    return AddGdi<HDC>(std::move(context));
}

}

using namespace platform;

HDC CreateDCW(LPCWSTR driver, LPCWSTR device, LPCWSTR, const DEVMODE* devMode)
{
    if (driver && std::u16string_view(driver) == u"DISPLAY")
        return GetDC(nullptr);
    auto printer = FindPrinter(device ? device : u"");
    if (!printer) {
        SetLastError(ERROR_INVALID_PRINTER_NAME);
        return nullptr;
    }
    DEVMODE mode = ModeOf(*printer, devMode);
    auto context = std::make_shared<DeviceContext>();
    // Has to come before the next line, which moves the printer away.
    SetPage(*context, PageSizeOf(*printer, mode));
    context->job = std::make_shared<PrinterJob>(std::move(*printer), mode);
    return AddGdi<HDC>(std::move(context));
}

HDC CreateICW(LPCWSTR driver, LPCWSTR device, LPCWSTR port, const DEVMODE* devMode)
{
    return CreateDCW(driver, device, port, devMode);
}

HDC ResetDCW(HDC dc, const DEVMODE* devMode)
{
    auto context = FindPrinterDC(dc);
    // SetPage replaces the surface, which would lose a page being drawn. Between two pages of an
    // open job it's allowed, and the next page has the new size.
    if (!context || context->job->isInPage)
        return nullptr;
    PrinterJob& job = *context->job;
    job.mode = ModeOf(job.printer, devMode);
    SetPage(*context, PageSizeOf(job.printer, job.mode));
    return dc;
}

int StartDocW(HDC dc, const DOCINFO* document)
{
    auto context = FindPrinterDC(dc);
    if (!context || !document || context->job->IsOpen())
        return SP_ERROR;
    std::u16string title = document->lpszDocName ? document->lpszDocName : u"";
    std::u16string path = document->lpszOutput ? document->lpszOutput : u"";
    auto job = context->job; // the question runs a loop, in which the device context can go
    if (path.empty() && job->printer.WritesFiles()) {
        auto ask = AskForPrinters().fileName;
        if (!ask || !ask(GetActiveWindow(), title, path) || path.empty()) {
            SetLastError(ask ? ERROR_CANCELLED : ERROR_FILE_NOT_FOUND);
            return ask ? SP_USERABORT : SP_ERROR;
        }
    }
    return Answer(job->Begin(title, path));
}

int StartPage(HDC dc)
{
    auto context = FindPrinterDC(dc);
    if (!context || !context->job->IsOpen() || context->job->isInPage)
        return SP_ERROR;
    PrinterJob& job = *context->job;
    job.isInPage = true;
    // The document needs its new page before the surface can pass any drawing on to it.
    job.BeginPage(*context->paperSize);
    PageOf(*context).SetPaper(job.document);
    return 1;
}

int EndPage(HDC dc)
{
    auto context = FindPrinterDC(dc);
    if (!context || !context->job->isInPage)
        return SP_ERROR;
    PrinterJob& job = *context->job;
    // Cleared before the abort procedure runs, so the page counts as over whatever the answer is.
    // An answer of 0 returns before the document is told of the page's end.
    job.isInPage = false;
    if (job.abortProcedure && !job.abortProcedure(dc, 0)) {
        SetLastError(ERROR_CANCELLED);
        return SP_APPABORT;
    }
    return Answer(job.document->EndPage());
}

int EndDoc(HDC dc)
{
    auto context = FindPrinterDC(dc);
    if (!context || !context->job->IsOpen())
        return SP_ERROR;
    if (context->job->isInPage)
        EndPage(dc);
    return Answer(context->job->End());
}

int AbortDoc(HDC dc)
{
    auto context = FindPrinterDC(dc);
    if (!context)
        return SP_ERROR;
    context->job->Cancel();
    SetPage(*context, *context->paperSize); // nothing more gets to the document
    return 1;
}

int SetAbortProc(HDC dc, ABORTPROC procedure)
{
    auto context = FindPrinterDC(dc);
    if (!context)
        return SP_ERROR;
    context->job->abortProcedure = procedure;
    return 1;
}

int Escape(HDC dc, int function, int size, LPCSTR input, LPVOID output)
{
    auto context = FindDC(dc);
    if (!context || !context->paperSize)
        return 0;
    const host::PaperSize& paper = *context->paperSize;
    auto* point = static_cast<LPPOINT>(output);
    switch (function) {
    case QUERYESCSUPPORT: {
        // The question is an int behind the input pointer. If the size is too small for one, 0
        // stands for it, and the answer is no.
        int asked = size >= int(sizeof(int)) && input ? *reinterpret_cast<const int*>(input) : 0;
        return asked == GETPHYSPAGESIZE || asked == GETPRINTINGOFFSET || asked == GETSCALINGFACTOR || asked == ABORTDOC;
    }
    case ABORTDOC: return AbortDoc(dc);
    case GETPHYSPAGESIZE: *point = {paper.paper.cx, paper.paper.cy}; return 1;
    case GETPRINTINGOFFSET: *point = paper.corner; return 1;
    case GETSCALINGFACTOR: *point = {0, 0}; return 1;
    default: return 0;
    }
}
