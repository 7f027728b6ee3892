# Writes the calls of each of these protocols, as the system describes them, and adds them to a list of sources.
function(wayland_protocols list)
    pkg_get_variable(protocols wayland-protocols pkgdatadir)
    pkg_get_variable(scanner wayland-scanner wayland_scanner)
    file(MAKE_DIRECTORY ${PROJECT_BINARY_DIR}/wayland)
    foreach(protocol ${ARGN})
        get_filename_component(name ${protocol} NAME)
        set(made ${PROJECT_BINARY_DIR}/wayland/${name})
        add_custom_command(OUTPUT ${made}.h ${made}.c
            COMMAND ${scanner} server-header ${protocols}/${protocol}.xml ${made}.h
            COMMAND ${scanner} private-code ${protocols}/${protocol}.xml ${made}.c
            DEPENDS ${protocols}/${protocol}.xml
            VERBATIM)
        list(APPEND ${list} ${made}.h ${made}.c)
    endforeach()
    set(${list} ${${list}} PARENT_SCOPE)
endfunction()
