/*
 * Puts the running thread, and whatever it starts later, under a Landlock ruleset. The ruleset
 * claims the rights that change files, then gives them back beneath the named folders; reading
 * isn't among them and stays as it was. The steps depend on each other: ask for the version,
 * create the ruleset, add the rules, and only then restrict.
 */
#include "support/Confine.h"

#include <fcntl.h>
#include <linux/landlock.h>
#include <sys/prctl.h>
#include <sys/syscall.h>
#include <unistd.h>

namespace test
{

namespace
{

// Moving between folders and cutting files short are known to newer kernels only, and to newer headers.
constexpr __u64 Refer = 1ULL << 13, Truncate = 1ULL << 14;
constexpr __u64 Make = LANDLOCK_ACCESS_FS_MAKE_CHAR | LANDLOCK_ACCESS_FS_MAKE_DIR | LANDLOCK_ACCESS_FS_MAKE_REG |
                       LANDLOCK_ACCESS_FS_MAKE_SOCK | LANDLOCK_ACCESS_FS_MAKE_FIFO | LANDLOCK_ACCESS_FS_MAKE_BLOCK |
                       LANDLOCK_ACCESS_FS_MAKE_SYM;
constexpr __u64 Change =
    Make | LANDLOCK_ACCESS_FS_WRITE_FILE | LANDLOCK_ACCESS_FS_REMOVE_DIR | LANDLOCK_ACCESS_FS_REMOVE_FILE;

bool Allow(int rules, const char* path, __u64 access)
{
    landlock_path_beneath_attr beneath{};
    beneath.allowed_access = access;
    // O_PATH only names the place, so no right to read it is needed. The kernel takes what it
    // needs while the rule is added, so the descriptor can be closed after that.
    beneath.parent_fd = open(path, O_PATH | O_CLOEXEC);
    if (beneath.parent_fd < 0)
        return false;
    bool done = syscall(SYS_landlock_add_rule, rules, LANDLOCK_RULE_PATH_BENEATH, &beneath, 0) == 0;
    close(beneath.parent_fd);
    return done;
}

}

bool ConfineWrites(const std::string& folder, const std::string& other)
{
    long version = syscall(SYS_landlock_create_ruleset, nullptr, 0, LANDLOCK_CREATE_RULESET_VERSION);
    if (version < 1)
        return false;
    // A kernel refuses a ruleset with rights that it doesn't know. Version 1 gets Change alone,
    // version 2 adds Refer, version 3 adds both.
    __u64 change = Change | (version >= 2 ? Refer : 0) | (version >= 3 ? Truncate : 0);
    landlock_ruleset_attr attributes{};
    attributes.handled_access_fs = change;
    int rules = int(syscall(SYS_landlock_create_ruleset, &attributes, sizeof attributes.handled_access_fs, 0));
    if (rules < 0)
        return false;
    // The chain stops at the first failure, so the restriction is applied only when all the rules
    // are in. Without PR_SET_NO_NEW_PRIVS the kernel refuses it to an unprivileged process.
    bool done = Allow(rules, folder.c_str(), change) && (other.empty() || Allow(rules, other.c_str(), change)) &&
                Allow(rules, "/dev/null", LANDLOCK_ACCESS_FS_WRITE_FILE) &&
                prctl(PR_SET_NO_NEW_PRIVS, 1, 0, 0, 0) == 0 && syscall(SYS_landlock_restrict_self, rules, 0) == 0;
    close(rules);
    return done;
}

}
