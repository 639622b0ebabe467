# The installed tree is one folder that runs from wherever it is put: the program finds the modules and the
# schemas beside its own folder (frame/host/Installation.h), and registers the modules at each start.
if(CMAKE_INSTALL_PREFIX_INITIALIZED_TO_DEFAULT)
    set_property(CACHE CMAKE_INSTALL_PREFIX PROPERTY VALUE /opt/${PROJECT_NAME})
endif()

set(modules VatnorDtm KelvaneSatellite_01 KelvaneSatellite_02 QuarvelRes VANTOROFFLINEGUI VANTORDTMGUI)
# The build tree has the same layout, so one search path serves both. CMake would otherwise pad the build's path
# with an empty entry, which means the current folder. `platform` needs no library of ours, and a path of its own
# would hide the program's from LoadLibrary.
set_target_properties(platform windows PROPERTIES LIBRARY_OUTPUT_DIRECTORY ${PROJECT_BINARY_DIR}/lib)
set_target_properties(frame windows ${modules} PROPERTIES INSTALL_RPATH "$ORIGIN/../lib" BUILD_WITH_INSTALL_RPATH ON)

install(TARGETS frame DESTINATION bin)
install(TARGETS platform windows DESTINATION lib)
install(TARGETS ${modules} DESTINATION modules)
install(DIRECTORY dtm/XML DESTINATION modules PATTERN DTMSettings.xml EXCLUDE)
# The settings of an earlier installation stay: users enter their access codes there.
install(CODE "
    set(folder \"\${CMAKE_INSTALL_PREFIX}/modules/XML\")
    if(NOT EXISTS \"\$ENV{DESTDIR}\${folder}/DTMSettings.xml\")
        file(INSTALL \"${PROJECT_SOURCE_DIR}/dtm/XML/DTMSettings.xml\" DESTINATION \"\${folder}\")
    endif()")
install(FILES ${MODULE_FOLDER}/bootstrap-icons.LICENSE DESTINATION modules)
install(DIRECTORY platform/fdt/schemas DESTINATION fdt)
