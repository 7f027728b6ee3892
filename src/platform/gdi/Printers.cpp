// The printers' list, their papers and settings.

#include "platform/gdi/Printers.h"

#include <langinfo.h>
#include <locale.h>

#include <algorithm>
#include <cstring>
#include <span>

#include "platform/base/String.h"
#include "platform/system/Errors.h"
#include "platform/system/Modules.h"

namespace platform
{

namespace
{

constexpr char16_t FilePrinter[] = u"PDF file";
constexpr int Resolution = 600; // at 300, widths in whole pixels make small text uneven

struct KnownPaper {
    short number;
    const char16_t* name;
    const char* media;
    int width, length; // tenths of a millimetre
};
// The order counts: PapersOf keeps it, and PaperFor and ModeOf fall back to the first paper of
// that list. Sizes are upright, and those in inches are converted: 8.5 inches are 215.9 mm, so
// Letter is 2159 wide.
constexpr KnownPaper KnownPapers[] = {
    {DMPAPER_A4, u"A4", "iso_a4_210x297mm", 2100, 2970},
    {DMPAPER_LETTER, u"Letter", "na_letter_8.5x11in", 2159, 2794},
    {DMPAPER_A3, u"A3", "iso_a3_297x420mm", 2970, 4200},
    {DMPAPER_A5, u"A5", "iso_a5_148x210mm", 1480, 2100},
    {DMPAPER_A6, u"A6", "iso_a6_105x148mm", 1050, 1480},
    {DMPAPER_A2, u"A2", "iso_a2_420x594mm", 4200, 5940},
    {DMPAPER_B4, u"B4 (JIS)", "jis_b4_257x364mm", 2570, 3640},
    {DMPAPER_B5, u"B5 (JIS)", "jis_b5_182x257mm", 1820, 2570},
    {DMPAPER_LEGAL, u"Legal", "na_legal_8.5x14in", 2159, 3556},
    {DMPAPER_TABLOID, u"Tabloid", "na_ledger_11x17in", 2794, 4318},
    {DMPAPER_EXECUTIVE, u"Executive", "na_executive_7.25x10.5in", 1842, 2667},
    {DMPAPER_STATEMENT, u"Statement", "na_invoice_5.5x8.5in", 1397, 2159},
    {DMPAPER_FOLIO, u"Folio", "na_foolscap_8.5x13in", 2159, 3302},
    {DMPAPER_ENV_10, u"Envelope #10", "na_number-10_4.125x9.5in", 1048, 2413},
    {DMPAPER_ENV_DL, u"Envelope DL", "iso_dl_110x220mm", 1100, 2200},
    {DMPAPER_ENV_C5, u"Envelope C5", "iso_c5_162x229mm", 1620, 2290},
};

// What people expect to lie in the printer where the user lives.
short UsualPaper()
{
    static const short paper = [] {
        locale_t locale = newlocale(LC_PAPER_MASK, "", nullptr);
        if (!locale)
            return DMPAPER_A4;
        // glibc hands out this item as a number in the place of a pointer, in millimetres. It
        // isn't an address, so it can be used after freelocale.
        auto height = reinterpret_cast<std::intptr_t>(nl_langinfo_l(_NL_PAPER_HEIGHT, locale));
        freelocale(locale);
        // Letter is 279.4 mm high, which the locale gives as 279. Everything else counts as A4.
        return int(height) == 279 ? DMPAPER_LETTER : DMPAPER_A4;
    }();
    return paper;
}

// "om_small-photo_100x150mm": its second part, and the size.
std::u16string NameOfMedia(const host::SpoolerPaper& paper)
{
    std::string_view media = paper.media;
    // Without an underscore find gives npos, and npos + 1 is 0, so the name starts with the text.
    // The example above ends as "Small photo (100 x 150 mm)", from a width of 10000 hundredths of
    // a millimetre.
    size_t start = media.find('_') + 1, end = media.find('_', start);
    std::string name(media.substr(start, end == media.npos ? media.npos : end - start));
    std::ranges::replace(name, '-', ' ');
    if (!name.empty() && name[0] >= 'a' && name[0] <= 'z')
        name[0] += 'A' - 'a';
    return FromUtf8(name + " (" + std::to_string(paper.width / 100) + " x " + std::to_string(paper.length / 100) +
                    " mm)");
}

DWORD StatusOf(const host::SpoolerPrinter& printer)
{
    constexpr std::pair<const char*, DWORD> reasons[] = {
        {"media-jam", PRINTER_STATUS_PAPER_JAM},       {"media-empty", PRINTER_STATUS_PAPER_OUT},
        {"media-needed", PRINTER_STATUS_PAPER_OUT},    {"toner-low", PRINTER_STATUS_TONER_LOW},
        {"supply-low", PRINTER_STATUS_TONER_LOW},      {"toner-empty", PRINTER_STATUS_NO_TONER},
        {"supply-empty", PRINTER_STATUS_NO_TONER},     {"door-open", PRINTER_STATUS_DOOR_OPEN},
        {"cover-open", PRINTER_STATUS_DOOR_OPEN},      {"offline", PRINTER_STATUS_OFFLINE},
        {"area-full", PRINTER_STATUS_OUTPUT_BIN_FULL}, {"timed-out", PRINTER_STATUS_NOT_AVAILABLE}};
    DWORD status = 0;
    if (printer.isStopped)
        status = PRINTER_STATUS_PAUSED;
    else if (printer.isPrinting)
        status = PRINTER_STATUS_PRINTING;
    if (!printer.isAccepting)
        status |= PRINTER_STATUS_NOT_AVAILABLE;
    // Searches inside the text, so a reason with a suffix, like media-empty-error, is found too.
    for (auto [reason, bit] : reasons)
        if (printer.reasons.find(reason) != printer.reasons.npos)
            status |= bit;
    return status;
}

// Names too long are cut: a field of 32 holds 31 characters and a 0. The rest is filled with
// zeros, so nothing old stays behind the name. The size must be at least 1.
void CopyName(TCHAR* to, std::u16string_view name, size_t size)
{
    size_t length = std::min(name.size(), size - 1);
    std::copy_n(name.data(), length, to);
    std::fill(to + length, to + size, u'\0');
}

// Finds the paper that a mode names by its number. If the printer has none with it, one is made
// with the number 0, the first paper's margins and the mode's own measures, or the first paper's
// size if the mode has none. Each call asks for the printer's papers again.
PaperForm PaperFor(const Printer& printer, const DEVMODE& mode)
{
    auto papers = PapersOf(printer);
    auto named = std::ranges::find(papers, mode.dmPaperSize, &PaperForm::number);
    if (named != papers.end())
        return *named;
    PaperForm own = papers.empty() ? PaperForm{} : papers.front();
    own.number = 0;
    if (mode.dmPaperWidth > 0 && mode.dmPaperLength > 0) {
        own.width = mode.dmPaperWidth;
        own.length = mode.dmPaperLength;
    }
    auto millimetres = [](int tenths) {
        std::string text = std::to_string(tenths / 10);
        return tenths % 10 ? text + '.' + std::to_string(tenths % 10) : text;
    };
    std::string size = millimetres(own.width) + 'x' + millimetres(own.length) + "mm";
    // 1005 by 1500 tenths give "custom_100.5x150mm_100.5x150mm".
    own.media = "custom_" + size + '_' + size;
    return own;
}

}

// Lists the spooler's printers and, behind them, one that writes PDF files, so the list isn't
// empty even without a spooler.
std::vector<Printer> AllPrinters()
{
    std::vector<Printer> printers;
    bool hasDefault = false;
    for (const host::SpoolerPrinter& found : host::FindSpoolerPrinters()) {
        Printer printer;
        printer.name = FromUtf8(found.name);
        printer.queue = found.name;
        printer.driver = FromUtf8(found.model);
        printer.port = FromUtf8(found.address);
        printer.comment = FromUtf8(found.description);
        printer.location = FromUtf8(found.location);
        printer.status = StatusOf(found);
        printer.attributes = found.isRemote ? PRINTER_ATTRIBUTE_NETWORK : PRINTER_ATTRIBUTE_LOCAL;
        if (found.isDefault)
            printer.attributes |= PRINTER_ATTRIBUTE_DEFAULT;
        if (found.isFax)
            printer.attributes |= PRINTER_ATTRIBUTE_FAX;
        hasDefault |= found.isDefault;
        printers.push_back(std::move(printer));
    }
    Printer file;
    file.name = FilePrinter;
    file.driver = u"PDF";
    file.port = u"FILE:";
    file.attributes = PRINTER_ATTRIBUTE_LOCAL;
    // One printer has to carry this mark, because FindPrinter looks for it when the name is empty.
    if (!hasDefault)
        file.attributes |= PRINTER_ATTRIBUTE_DEFAULT;
    printers.push_back(std::move(file));
    return printers;
}

// An empty name means the default printer; others must match exactly. Each call builds the whole
// list anew, so the result can be moved out of it, and a printer removed meanwhile isn't found.
std::optional<Printer> FindPrinter(std::u16string_view name)
{
    for (Printer& printer : AllPrinters())
        if (name.empty() ? (printer.attributes & PRINTER_ATTRIBUTE_DEFAULT) != 0 : printer.name == name)
            return std::move(printer);
    return {};
}

// The file printer has no queue to ask. Its options name no papers, which PapersOf takes to mean
// that all the known ones will do.
host::SpoolerOptions OptionsOf(const Printer& printer)
{
    return printer.WritesFiles() ? host::SpoolerOptions{} : host::FindSpoolerOptions(printer.queue);
}

// Builds the list that the paper numbers in a DEVMODE refer to. Known papers are kept if the queue
// offers them, or all of them if it names none. The queue's other papers follow, with numbers from
// DMPAPER_USER on.
std::vector<PaperForm> PapersOf(const Printer& printer)
{
    std::vector<PaperForm> papers;
    auto offered = OptionsOf(printer).papers;
    // Those that everybody knows come first, in an order of ours.
    for (const KnownPaper& known : KnownPapers) {
        // The margins are 635 hundredths of a millimetre, a quarter of an inch, unless the queue
        // gives its own below.
        PaperForm paper{known.number, known.name, known.media, known.width, known.length, {635, 635, 635, 635}};
        if (!offered.empty()) {
            auto at = std::ranges::find(offered, known.media, &host::SpoolerPaper::media);
            if (at == offered.end())
                continue;
            paper.margins = at->margins;
            offered.erase(at);
            if (offered.empty())
                offered.emplace_back(); // nothing left, which isn't the same as nothing known
        }
        papers.push_back(std::move(paper));
    }
    // These numbers follow the order in which the queue lists its papers, so they hold only for
    // this printer and as long as its list stays the same.
    short number = DMPAPER_USER;
    for (const host::SpoolerPaper& other : offered)
        if (other.width > 0)
            papers.push_back(
                {number++, NameOfMedia(other), other.media, other.width / 10, other.length / 10, other.margins});
    return papers;
}

// Makes complete settings: first the printer's defaults, then from `wanted` the fields that are
// marked in its dmFields and have a value the printer can use. Others are dropped without an
// error, so callers have to look at the result. A null `wanted` gives the defaults.
DEVMODE ModeOf(const Printer& printer, const DEVMODE* wanted)
{
    host::SpoolerOptions options = OptionsOf(printer);
    auto papers = PapersOf(printer);
    DEVMODE mode{};
    CopyName(mode.dmDeviceName, printer.name, std::size(mode.dmDeviceName));
    mode.dmSpecVersion = DM_SPECVERSION;
    mode.dmSize = sizeof mode;
    mode.dmFields = DM_ORIENTATION | DM_PAPERSIZE | DM_PAPERLENGTH | DM_PAPERWIDTH | DM_COPIES | DM_DEFAULTSOURCE |
                    DM_PRINTQUALITY | DM_COLOR | DM_DUPLEX | DM_YRESOLUTION | DM_COLLATE | DM_FORMNAME;
    mode.dmOrientation = DMORIENT_PORTRAIT;
    mode.dmScale = 100;
    mode.dmCopies = 1;
    mode.dmDefaultSource = DMBIN_AUTO;
    mode.dmPrintQuality = mode.dmYResolution = Resolution;
    mode.dmColor = options.hasColor ? DMCOLOR_COLOR : DMCOLOR_MONOCHROME;
    mode.dmDuplex = DMDUP_SIMPLEX;
    mode.dmCollate = DMCOLLATE_TRUE;

    // Spoolers say Letter wherever nobody told them what lies in the tray.
    auto has = [&](short number) { return std::ranges::find(papers, number, &PaperForm::number) != papers.end(); };
    mode.dmPaperSize = has(UsualPaper()) || papers.empty() ? UsualPaper() : papers.front().number;
    // A queue with A3 as its default gets A3. One with Letter keeps the choice from above, which
    // is A4 where the locale says so and the queue offers it.
    auto preferred = std::ranges::find(papers, options.defaultMedia, &PaperForm::media);
    if (preferred != papers.end() && preferred->number != DMPAPER_LETTER)
        mode.dmPaperSize = preferred->number;

    if (wanted) {
        auto take = [&](DWORD field, short DEVMODE::*member, bool isKnown) {
            if ((wanted->dmFields & field) && isKnown)
                mode.*member = wanted->*member;
        };
        take(DM_ORIENTATION, &DEVMODE::dmOrientation,
             wanted->dmOrientation == DMORIENT_PORTRAIT || wanted->dmOrientation == DMORIENT_LANDSCAPE);
        // A size of the caller's own has the number 0 and both lengths. With a known paper's
        // number, the caller's lengths are ignored and come from that paper below.
        bool isOwnSize = !wanted->dmPaperSize && wanted->dmPaperWidth > 0 && wanted->dmPaperLength > 0;
        take(DM_PAPERSIZE, &DEVMODE::dmPaperSize, has(wanted->dmPaperSize) || isOwnSize);
        take(DM_PAPERWIDTH, &DEVMODE::dmPaperWidth, isOwnSize);
        take(DM_PAPERLENGTH, &DEVMODE::dmPaperLength, isOwnSize);
        take(DM_COPIES, &DEVMODE::dmCopies, wanted->dmCopies > 0 && wanted->dmCopies <= options.maxCopies);
        // Trays are numbered from DMBIN_USER in the order of options.trays. DeviceCapabilities and
        // JobOf count the same way.
        take(DM_DEFAULTSOURCE, &DEVMODE::dmDefaultSource,
             wanted->dmDefaultSource >= DMBIN_USER &&
                 size_t(wanted->dmDefaultSource - DMBIN_USER) < options.trays.size());
        // Colour is the default wherever the printer has it, so monochrome is the only wish left
        // to take over.
        take(DM_COLOR, &DEVMODE::dmColor, options.hasColor && wanted->dmColor == DMCOLOR_MONOCHROME);
        take(DM_DUPLEX, &DEVMODE::dmDuplex,
             options.hasDuplex && wanted->dmDuplex >= DMDUP_SIMPLEX && wanted->dmDuplex <= DMDUP_HORIZONTAL);
        take(DM_COLLATE, &DEVMODE::dmCollate, true);
    }
    // Makes number, lengths and form name agree: whoever asks for A5 finds 1480 and 2100 here. The
    // lengths stay upright, also in landscape.
    PaperForm paper = PaperFor(printer, mode);
    mode.dmPaperWidth = short(paper.width);
    mode.dmPaperLength = short(paper.length);
    CopyName(mode.dmFormName, paper.name, std::size(mode.dmFormName));
    return mode;
}

host::PaperSize PageSizeOf(const Printer& printer, const DEVMODE& mode)
{
    PaperForm paper = PaperFor(printer, mode);
    RECT margins = paper.margins;
    if (mode.dmOrientation == DMORIENT_LANDSCAPE) {
        std::swap(paper.width, paper.length);
        // The page is turned a quarter to the left: the old top edge is now on the left, and the
        // old right edge on top.
        margins = {margins.top, margins.right, margins.bottom, margins.left};
    }
    // Rounds to the nearest pixel, with 2540 hundredths of a millimetre to the inch. A4's 21000
    // give 4961 and a margin of 635 gives 150, so the printable width is 4961 - 150 - 150 = 4661.
    auto pixels = [](int hundredths) { return (hundredths * Resolution + 1270) / 2540; };
    host::PaperSize size;
    size.dpi = Resolution;
    size.paper = {pixels(paper.width * 10), pixels(paper.length * 10)};
    size.corner = {pixels(margins.left), pixels(margins.top)};
    size.printable = {size.paper.cx - size.corner.x - pixels(margins.right),
                      size.paper.cy - size.corner.y - pixels(margins.bottom)};
    return size;
}

host::SpoolerJob JobOf(const Printer& printer, const DEVMODE& mode, std::u16string_view title)
{
    host::SpoolerJob job{ToUtf8(title), {}};
    // Without its name an A4 page would be shrunk to what the queue takes for its paper.
    job.options.emplace_back("media", PaperFor(printer, mode).media);
    if (mode.dmCopies > 1) {
        job.options.emplace_back("copies", std::to_string(mode.dmCopies));
        job.options.emplace_back("multiple-document-handling", mode.dmCollate ? "separate-documents-collated-copies"
                                                                              : "separate-documents-uncollated-copies");
    }
    host::SpoolerOptions options = OptionsOf(printer);
    if (options.hasDuplex) {
        // In the order of DMDUP_SIMPLEX, DMDUP_VERTICAL and DMDUP_HORIZONTAL, which are 1 to 3.
        // The clamp keeps other values inside the array.
        constexpr const char* sides[] = {"one-sided", "two-sided-long-edge", "two-sided-short-edge"};
        job.options.emplace_back("sides", sides[std::clamp<int>(mode.dmDuplex, 1, 3) - 1]);
    }
    if (options.hasColor && mode.dmColor == DMCOLOR_MONOCHROME)
        job.options.emplace_back("print-color-mode", "monochrome");
    // DMBIN_AUTO is below DMBIN_USER, so the difference wraps to a huge number and fails the test.
    // The job then names no tray.
    if (size_t tray = size_t(mode.dmDefaultSource - DMBIN_USER); tray < options.trays.size())
        job.options.emplace_back("media-source", options.trays[tray]);
    return job;
}

// One set for the whole program. A function that isn't set counts as cancelled in
// DocumentProperties, and makes StartDoc fail when it needs a file name.
PrinterQuestions& AskForPrinters()
{
    static PrinterQuestions questions;
    return questions;
}

// One per thread, so it has to be read on the thread that ended the job.
std::u16string& PrinterComplaint()
{
    static thread_local std::u16string complaint;
    return complaint;
}

namespace
{

// Records at the start of a buffer and their texts behind them. What doesn't fit is only measured.
class Packer
{
public:
    // Texts start behind the room for the records. Without a buffer the size is 0, so everything
    // is counted and nothing written.
    Packer(BYTE* buffer, size_t size, size_t records) : m_buffer(buffer), m_size(buffer ? size : 0), m_used(records) {}

    LPTSTR Add(std::u16string_view text)
    {
        if (text.empty())
            return nullptr;
        auto* to = static_cast<LPTSTR>(Take((text.size() + 1) * sizeof(TCHAR)));
        if (to) {
            std::ranges::copy(text, to);
            to[text.size()] = 0;
        }
        return to;
    }
    LPDEVMODE Add(const DEVMODE& mode)
    {
        auto* to = static_cast<LPDEVMODE>(Take(sizeof mode));
        if (to)
            *to = mode;
        return to;
    }
    size_t Used() const { return m_used; }

private:
    // Grows m_used even when the buffer is full, so that it ends as the size needed for
    // everything. After the first miss nothing fits any more. Sizes are rounded up to 8 to keep a
    // following DEVMODE aligned: a name of 5 characters takes 12 bytes with its 0 and uses 16.
    void* Take(size_t size)
    {
        size_t start = std::exchange(m_used, m_used + (size + 7) / 8 * 8);
        return m_used <= m_size ? m_buffer + start : nullptr;
    }

    BYTE* m_buffer;
    size_t m_size;
    size_t m_used;
};

// Copies the bytes as they are, so Value must be the very type the caller expects in the buffer.
// Without an output only the number is returned, by which the caller can size it.
template <class Value>
int List(const std::vector<Value>& values, LPWSTR output)
{
    if (output)
        std::memcpy(output, values.data(), values.size() * sizeof(Value));
    return int(values.size());
}

int ListNames(const std::vector<std::u16string>& names, LPWSTR output, size_t size)
{
    for (size_t i = 0; output && i < names.size(); ++i)
        CopyName(output + i * size, names[i], size);
    return int(names.size());
}

// What a printer's HANDLE points to. It holds just the name, so DocumentProperties looks the
// printer up again.
struct OpenPrinter {
    std::u16string name;
};

}

}

using namespace platform;

BOOL EnumPrintersW(DWORD flags, LPCWSTR name, DWORD level, BYTE* buffer, DWORD size, DWORD* needed, DWORD* returned)
{
    if (level != 2 || !needed || !returned) {
        SetLastError(ERROR_INVALID_PARAMETER);
        return FALSE;
    }
    std::vector<Printer> printers;
    if (flags & (PRINTER_ENUM_LOCAL | PRINTER_ENUM_CONNECTIONS | PRINTER_ENUM_NETWORK))
        printers = AllPrinters();
    *returned = 0;
    Packer packer(buffer, size, printers.size() * sizeof(PRINTER_INFO_2));
    std::vector<PRINTER_INFO_2> records;
    for (const Printer& printer : printers) {
        PRINTER_INFO_2 record{};
        record.pPrinterName = packer.Add(printer.name);
        record.pPortName = packer.Add(printer.port);
        record.pDriverName = packer.Add(printer.driver);
        record.pComment = packer.Add(printer.comment);
        record.pLocation = packer.Add(printer.location);
        // Asking each printer for its papers would take the dialog's time; DocumentProperties does when one is chosen.
        DEVMODE mode{};
        CopyName(mode.dmDeviceName, printer.name, std::size(mode.dmDeviceName));
        mode.dmSpecVersion = DM_SPECVERSION;
        mode.dmSize = sizeof mode;
        record.pDevMode = packer.Add(mode);
        record.Attributes = printer.attributes;
        record.Status = printer.status;
        records.push_back(record);
    }
    *needed = DWORD(packer.Used());
    // `needed` is set by now, so the caller can come back with a larger buffer. The records are
    // copied only after this test, because without enough room some of their pointers are null.
    if (packer.Used() > (buffer ? size : 0)) {
        SetLastError(ERROR_INSUFFICIENT_BUFFER);
        return FALSE;
    }
    if (!records.empty())
        std::memcpy(buffer, records.data(), records.size() * sizeof(PRINTER_INFO_2));
    *returned = DWORD(records.size());
    return TRUE;
}

BOOL GetDefaultPrinterW(LPWSTR name, DWORD* size)
{
    auto printer = FindPrinter({});
    if (!printer || !size) {
        SetLastError(printer ? ERROR_INVALID_PARAMETER : ERROR_FILE_NOT_FOUND);
        return FALSE;
    }
    // The needed size goes out in any case, with the terminating 0: "PDF file" needs 9. The old
    // value is the room the caller had.
    DWORD room = std::exchange(*size, DWORD(printer->name.size() + 1));
    if (!name || room < *size) {
        SetLastError(ERROR_INSUFFICIENT_BUFFER);
        return FALSE;
    }
    CopyName(name, printer->name, *size);
    return TRUE;
}

// The caller owns the handle until ClosePrinter. A null name opens the default printer.
BOOL OpenPrinterW(LPCWSTR name, HANDLE* printer, void* defaults)
{
    auto found = printer ? FindPrinter(name ? name : u"") : std::nullopt;
    if (!found) {
        SetLastError(ERROR_INVALID_PRINTER_NAME);
        return FALSE;
    }
    *printer = new OpenPrinter{found->name};
    return TRUE;
}

BOOL ClosePrinter(HANDLE printer)
{
    delete static_cast<OpenPrinter*>(printer);
    return printer != nullptr;
}

// Mode 0 asks for the size of a DEVMODE. Otherwise the printer comes from the device name, or from
// the handle, or is the default one. Its settings pass through ModeOf, then through the dialog if
// one is wanted, and only then reach the output, which stays untouched when the user cancels.
LONG DocumentPropertiesW(HWND window, HANDLE printer, LPCWSTR device, LPDEVMODE output, const DEVMODE* input,
                         DWORD mode)
{
    if (!mode)
        return sizeof(DEVMODE);
    auto found = FindPrinter(device ? device : printer ? static_cast<OpenPrinter*>(printer)->name.c_str() : u"");
    if (!found) {
        SetLastError(ERROR_INVALID_PRINTER_NAME);
        return -1;
    }
    DEVMODE settings = ModeOf(*found, mode & DM_IN_BUFFER ? input : nullptr);
    if (mode & DM_IN_PROMPT) {
        auto ask = AskForPrinters().properties;
        if (!ask || !ask(window, *found, settings))
            return 2; // IDCANCEL
    }
    if ((mode & DM_OUT_BUFFER) && output)
        *output = settings;
    return 1; // IDOK
}

int DeviceCapabilitiesW(LPCWSTR device, LPCWSTR port, WORD capability, LPWSTR output, const DEVMODE* devMode)
{
    auto printer = FindPrinter(device ? device : u"");
    if (!printer) {
        SetLastError(ERROR_INVALID_PRINTER_NAME);
        return -1;
    }
    // Collects one value of each paper. Numbers, sizes and names all come from the same list, so
    // entries at the same place belong to the same paper.
    auto papers = [&](auto member) {
        std::vector<std::decay_t<std::invoke_result_t<decltype(member), const PaperForm&>>> values;
        for (const PaperForm& paper : PapersOf(*printer))
            values.push_back(member(paper));
        return values;
    };
    constexpr size_t paperNameSize = 64, trayNameSize = 24;
    switch (capability) {
    case DC_FIELDS: return int(ModeOf(*printer).dmFields);
    case DC_PAPERS: return List(papers([](const PaperForm& paper) { return WORD(paper.number); }), output);
    case DC_PAPERSIZE:
        return List(papers([](const PaperForm& paper) { return POINT{paper.width, paper.length}; }), output);
    case DC_PAPERNAMES:
        return ListNames(papers([](const PaperForm& paper) { return paper.name; }), output, paperNameSize);
    case DC_ENUMRESOLUTIONS: return List(std::vector<POINT>{{Resolution, Resolution}}, output);
    case DC_DUPLEX: return OptionsOf(*printer).hasDuplex;
    case DC_COLORDEVICE: return OptionsOf(*printer).hasColor;
    case DC_COPIES: return OptionsOf(*printer).maxCopies;
    case DC_COLLATE: return OptionsOf(*printer).maxCopies > 1;
    case DC_ORIENTATION: return 90;
    case DC_BINS:
    case DC_BINNAMES: {
        std::vector<WORD> numbers{WORD(DMBIN_AUTO)};
        std::vector<std::u16string> names{u"Automatic"};
        for (const std::string& tray : OptionsOf(*printer).trays) {
            // The list already holds the automatic tray, so its size less 1 is this tray's index:
            // the first gets DMBIN_USER, the second DMBIN_USER + 1. JobOf turns the number back
            // into that index.
            numbers.push_back(WORD(DMBIN_USER + int(numbers.size()) - 1));
            names.push_back(FromUtf8(tray));
        }
        return capability == DC_BINS ? List(numbers, output) : ListNames(names, output, trayNameSize);
    }
    default: return -1;
    }
}

static const ModuleFunctions functions(u"winspool.drv", {{"GetDefaultPrinterW", &GetDefaultPrinterW},
                                                         {"EnumPrintersW", &EnumPrintersW},
                                                         {"DocumentPropertiesW", &DocumentPropertiesW},
                                                         {"DeviceCapabilitiesW", &DeviceCapabilitiesW}});
