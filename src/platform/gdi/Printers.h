#pragma once
// The printers as the platform's own sources see them.

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/gdi/Printing.h"
#include "platform/host/Paper.h"
#include "platform/host/Printers.h"

namespace platform
{

struct PaperForm {
    short number = 0; // DMPAPER_
    std::u16string name;
    std::string media;         // as the spooler calls it
    int width = 0, length = 0; // tenths of a millimetre
    RECT margins{};            // hundredths of a millimetre, of the sheet held upright
};

struct Printer {
    std::u16string name;
    std::string queue; // of the spooler; empty: the printer that writes files
    std::u16string driver, port, comment, location;
    DWORD attributes = 0, status = 0;

    bool WritesFiles() const { return queue.empty(); }
};

// The spooler's, and at the end the one that writes files. The default one has its attribute.
std::vector<Printer> AllPrinters();
std::optional<Printer> FindPrinter(std::u16string_view name); // none: the default one

std::vector<PaperForm> PapersOf(const Printer& printer);
host::SpoolerOptions OptionsOf(const Printer& printer);
// The printer's settings, with those of `wanted` that hold and that it knows.
DEVMODE ModeOf(const Printer& printer, const DEVMODE* wanted = nullptr);
host::PaperSize PageSizeOf(const Printer& printer, const DEVMODE& mode);
host::SpoolerJob JobOf(const Printer& printer, const DEVMODE& mode, std::u16string_view title);

// What somebody who has windows does for the printers. Without them nothing is asked: the file's name must be given.
struct PrinterQuestions {
    bool (*fileName)(HWND owner, std::u16string_view title, std::u16string& path) = nullptr; // of a PDF file
    bool (*properties)(HWND owner, const Printer& printer, DEVMODE& mode) = nullptr;
    // The dialog for that name, in place of the plain one. `path` begins with the name that is offered.
    bool (*fileDialog)(HWND owner, const char16_t* filter, std::u16string& path) = nullptr;
};
PrinterQuestions& AskForPrinters();

// Why the last job of this thread failed, where there is more to say than an error's number. Empty: nothing.
std::u16string& PrinterComplaint();

}
