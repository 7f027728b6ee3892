#!/usr/bin/python3
"""walk.py PROGRAM: goes through the program as a screen reader does, on a screen and a bus of its own.

It hears what is told, and sees nothing. Ends with 4 where the packages for it are missing (tools/setup tests).
"""
import ctypes
import os
import signal
import subprocess
import sys
import tempfile
import time

SKIPPED = 4
PATIENCE = 20  # seconds; the machine may be busy


def end_with_us():
    ctypes.CDLL(None).prctl(1, signal.SIGKILL)  # PR_SET_PDEATHSIG


def start(*command, **options):
    return subprocess.Popen(command, stderr=subprocess.DEVNULL, preexec_fn=end_with_us, **options)


def prepare(home):
    """A screen, a bus and a home that nobody else has."""
    os.environ.update(HOME=home, XDG_RUNTIME_DIR=home, LC_ALL="C.UTF-8", TZ="UTC")
    for name in ("WAYLAND_DISPLAY", "QT_QPA_PLATFORM", "AT_SPI_BUS_ADDRESS"):
        os.environ.pop(name, None)
    read, write = os.pipe()
    start("Xvfb", "-displayfd", str(write), "-screen", "0", "1400x900x24", "-nolisten", "tcp", pass_fds=[write])
    os.close(write)
    os.environ["DISPLAY"] = ":" + os.fdopen(read).readline().strip()
    bus = start("dbus-daemon", "--session", "--nofork", "--nopidfile", "--print-address", stdout=subprocess.PIPE)
    os.environ["DBUS_SESSION_BUS_ADDRESS"] = bus.stdout.readline().decode().strip()


home = tempfile.TemporaryDirectory(prefix="panoply-readers-")
try:
    prepare(home.name)
    import pyatspi
    from gi.repository import GLib
except (ImportError, FileNotFoundError) as missing:
    print("skipped:", missing)
    sys.exit(SKIPPED)

heard = []


def is_passed_over(node):
    """Readers say nothing of what has no place in its parent, nor of a frame that isn't the active one."""
    if node.getIndexInParent() < 0:
        return True
    while node and node.getRole() != pyatspi.ROLE_FRAME:
        node = node.parent
    return node and not node.getState().contains(pyatspi.STATE_ACTIVE)


def listen(event):
    try:
        if not is_passed_over(event.source):
            heard.append((event.type, event.source.getRoleName(), event.source.name, event.any_data))
    except Exception:  # its source has gone already
        pass


def wait(condition):
    """What the condition finds, or None after a long time."""
    end = time.monotonic() + PATIENCE
    while True:
        while GLib.MainContext.default().iteration(False):
            pass
        try:
            if found := condition():
                return found
        except Exception:  # what was there a moment ago has gone
            pass
        if time.monotonic() > end:
            return None
        time.sleep(0.01)


def walk(node, most=40):
    yield node
    for index in range(min(node.childCount, most)):
        if child := node.getChildAtIndex(index):
            yield from walk(child, most)


def text_of(node):
    try:
        return node.queryText().getText(0, -1)
    except NotImplementedError:
        return ""


def press(key, kind=pyatspi.KEY_SYM):
    pyatspi.Registry.generateKeyboardEvent(key, None, kind)


failures = 0


def check(what, condition):
    global failures
    if not wait(condition):
        failures += 1
        print("FAILED:", what, *heard[-8:], sep="\n    ")


for kind in ("object:text-changed", "object:text-caret-moved", "object:state-changed:focused"):
    pyatspi.Registry.registerEventListener(listen, kind)
program = start(sys.argv[1])
frame = wait(lambda: next(app[0] for app in pyatspi.Registry.getDesktop(0) if app.get_process_id() == program.pid))
if not frame:
    sys.exit("The program never came.")


def find(role, name):
    return next(node for node in walk(frame) if node.getRoleName() == role and node.name == name)


def show(view):
    """The window of a view, once it is the frame's."""
    button = wait(lambda: find("push button", view))
    button.queryAction().doAction(0)
    return wait(lambda: [child for child in frame if child][-1])


# Every view says something of what it holds.
SAYS = {
    "Home page": "Panoply sample application",
    "Form view": "First guest name: ", "Grid view": "Row 1, Column 1", "Chart view": "Weather Report",
    "Edit view": "address book", "Gantt view": "Requirements Gathering", "Planner view": "Training",
    "Diagram view": "Service Center", "List view": "Item (1, 1)", "Tree view": "Group 1", "Tiles view": "First group",
    "Shell list view": "Computer", "Visual container view": "Anna Lindqvist",
}
for view, words in SAYS.items():
    show(view)
    check(f"{view} says {words!r}", lambda: any(words in node.name + text_of(node) for node in walk(frame)))

# What is typed is heard, and can be read again.
show("Form view")
field = wait(lambda: find("text", "First guest name: "))
field.queryComponent().grabFocus()
check("the field takes the focus", lambda: field.getState().contains(pyatspi.STATE_FOCUSED))
heard.clear()
for letter in "Ann":
    press(ord(letter))
check("letters are told", lambda: ["A", "n", "n"] == [data for kind, _, _, data in heard if "insert" in kind])
check("the caret is told", lambda: [event for event in heard if "caret-moved" in event[0]])
check("the text can be read", lambda: text_of(field) == "Ann" and field.queryText().caretOffset == 3)

# Controls say what they are and hold, lists the item that the arrow keys reach.
check("dates have their label's name", lambda: text_of(find("combo box", "From: ")))
check("buttons are buttons", lambda: find("push button", "Reserve") and find("check box", "Early check-in"))
adults = wait(lambda: find("combo box", "Adults: "))
check("a combo box says what is chosen", lambda: text_of(adults) == "2")
adults.queryComponent().grabFocus()
check("the combo box takes the focus", lambda: adults.getState().contains(pyatspi.STATE_FOCUSED))
heard.clear()
press(0xFF54)  # Down
check("another choice is told", lambda: any("caret-moved" in event[0] and event[1] == "combo box" for event in heard))
press(0xFF52)  # Up
check("the first choice is back", lambda: text_of(adults) == "2")
heard.clear()
press(0xFFC1)  # F4
press(0xFF54)  # Down
check("the item is told", lambda: any(event[1:3] == ("list item", "3") for event in heard))
press(0xFF0D)  # Return
check("the choice can be read", lambda: text_of(adults) == "3")
check("a form is no dialog that waits for an answer", lambda: "dialog" not in [c.getRoleName() for c in frame])

show("Grid view")
table = wait(lambda: find("table", "GridControl"))
table.queryComponent().grabFocus()
check("the table takes the focus", lambda: any(event[1] == "table" for event in heard))
press(0xFF54)  # Down
check("its cells are told", lambda: any(event[1:3] == ("table cell", "Row 1, Column 1") for event in heard))

show("Planner view")
planner = wait(lambda: next(node for node in walk(frame) if node.name.startswith("Calendar")))
planner.queryComponent().grabFocus()
heard.clear()
press(0xFF54)  # Down
check("the selected time is told", lambda: any(event[1] == "list item" and "AM" in event[2] for event in heard))

show("Edit view")
editor = wait(lambda: next(node for node in walk(frame) if "address book" in text_of(node)))
editor.queryComponent().grabFocus()
check("the editor takes the focus", lambda: editor.getState().contains(pyatspi.STATE_FOCUSED))
press(0xFF67)  # Menu
press(0xFF54)  # Down
check("a menu's item is told", lambda: any(event[1] == "menu item" for event in heard))
press(0xFF1B)  # Escape

program.terminate()
if wait(lambda: program.poll() is not None) is None:
    failures += 1
    print("FAILED: the program doesn't end")
sys.exit(1 if failures else 0)
