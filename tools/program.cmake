# What builds programs on the library, here and in projects that take this folder in with add_subdirectory.

add_executable(rc)
file(GLOB RC_SOURCES CONFIGURE_DEPENDS ${CMAKE_CURRENT_LIST_DIR}/rc/*.cpp)
target_sources(rc PRIVATE ${RC_SOURCES})

# panoply_program(NAME SOURCE...): a program from C++ sources and resource scripts (.rc).
function(panoply_program name)
    set(sources ${ARGN})
    set(scripts ${ARGN})
    list(FILTER sources EXCLUDE REGEX "\\.rc$")
    list(FILTER scripts INCLUDE REGEX "\\.rc$")
    add_executable(${name} ${sources})
    target_link_libraries(${name} PRIVATE panoply_library)
    panoply_resources(${name} ${scripts})
    list(LENGTH sources count)
    if(count GREATER 1) # for a single one it would only take longer
        panoply_precompile(${name})
    endif()
endfunction()

# panoply_resources(TARGET SCRIPT...): compiles resource scripts into a target.
function(panoply_resources target)
    foreach(script ${ARGN})
        # The pictures of a script are numbered; no two scripts share a number.
        get_property(index GLOBAL PROPERTY PANOPLY_RESOURCE_SCRIPTS)
        math(EXPR index "${index} + 1")
        set_property(GLOBAL PROPERTY PANOPLY_RESOURCE_SCRIPTS ${index})
        math(EXPR first_image "(${index} - 1) * 500 + 1")
        cmake_path(ABSOLUTE_PATH script)
        file(RELATIVE_PATH name ${CMAKE_SOURCE_DIR} ${script})
        string(MAKE_C_IDENTIFIER ${name} name)
        set(result ${CMAKE_CURRENT_BINARY_DIR}/resources/${target}_${name}.cpp)
        file(MAKE_DIRECTORY ${CMAKE_CURRENT_BINARY_DIR}/resources)
        add_custom_command(
            OUTPUT ${result}
            COMMAND rc -I ${Panoply_SOURCE_DIR}/src -I ${Panoply_SOURCE_DIR} --first-image ${first_image} ${script} ${result}
            DEPENDS rc ${script}
            DEPFILE ${result}.d
            COMMENT "Compiling ${name}"
            VERBATIM)
        set_source_files_properties(${result} PROPERTIES SKIP_PRECOMPILE_HEADERS ON)
        target_sources(${target} PRIVATE ${result})
    endforeach()
endfunction()

function(panoply_precompile target)
    if(PANOPLY_PCH)
        target_precompile_headers(${target} PRIVATE <platform/platform.h>)
    endif()
endfunction()
