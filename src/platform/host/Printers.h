#pragma once
// The spooler's printers and the jobs they get. Without a spooler there are none; nothing here waits for longer than a
// few seconds.

#include <optional>
#include <string>
#include <vector>

#include "platform/base/Types.h"

namespace platform::host
{

struct SpoolerPrinter {
    std::string name; // the queue
    std::string description, location, model, address;
    bool isDefault = false, isRemote = false, isFax = false;
    bool isStopped = false, isPrinting = false, isAccepting = true;
    std::string reasons; // "media-empty-error,toner-low-warning"
};
// In the order of the spooler. Asked again after some seconds.
std::vector<SpoolerPrinter> FindSpoolerPrinters();

// Hundredths of a millimetre.
struct SpoolerPaper {
    std::string media; // "iso_a4_210x297mm"
    int width = 0, length = 0;
    RECT margins{};
};
struct SpoolerOptions {
    std::vector<SpoolerPaper> papers;
    std::string defaultMedia;
    std::vector<std::string> trays;
    bool hasDuplex = false, hasColor = true;
    int maxCopies = 1;
};
SpoolerOptions FindSpoolerOptions(const std::string& printer);

struct SpoolerJob {
    std::string title;
    std::vector<std::pair<std::string, std::string>> options; // "media", "copies", "sides"...
};
// Sends a PDF document from its start. Answers what went wrong, in the spooler's words where it has some; nothing: it
// has the job.
std::optional<std::string> SendToSpooler(const std::string& printer, const SpoolerJob& job, int document);

}
