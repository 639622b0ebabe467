# Modules are the libraries that are loaded while the program runs. They lie together in one folder.
set(MODULE_FOLDER ${PROJECT_BINARY_DIR}/modules)

# add_module(<name> SOURCES <file>... [LIBRARIES <target>...] [EXPORTS <symbol pattern>...])
#
# A module exports its four entry points and what EXPORTS names, nothing else: otherwise two modules would
# share their inline statics. It is never unloaded, because its threads and objects may outlive any handle.
function(add_module name)
    cmake_parse_arguments(PARSE_ARGV 1 module "" "" "SOURCES;LIBRARIES;EXPORTS")
    set(exports "Dll*" ${module_EXPORTS})
    set(script ${CMAKE_CURRENT_BINARY_DIR}/${name}.map)
    file(CONFIGURE OUTPUT ${script} CONTENT "{ global: ${exports}; local: *; };\n")

    add_library(${name} MODULE ${module_SOURCES})
    target_link_libraries(${name} PRIVATE platform ${module_LIBRARIES})
    target_link_options(${name} PRIVATE LINKER:--version-script=${script} LINKER:-z,nodelete)
    if(NOT FUZZ) # clang leaves the symbols of its sanitizers to the program
        target_link_options(${name} PRIVATE LINKER:-z,defs)
    endif()
    set_target_properties(${name} PROPERTIES
        PREFIX "" LIBRARY_OUTPUT_DIRECTORY ${MODULE_FOLDER} LINK_DEPENDS ${script})
endfunction()
