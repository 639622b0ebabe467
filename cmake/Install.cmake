# The installed tree is one folder that runs from wherever it is put: the program finds the modules and the
# schemas beside its own folder (frame/host/Installation.h), and registers the modules at each start.
if(CMAKE_INSTALL_PREFIX_INITIALIZED_TO_DEFAULT)
    set_property(CACHE CMAKE_INSTALL_PREFIX PROPERTY VALUE /opt/${PROJECT_NAME})
endif()

set(modules VatnorDtm KelvaneSatellite_01 KelvaneSatellite_02 QuarvelRes VANTOROFFLINEGUI VANTORDTMGUI)
# Not `platform`: it needs no library of ours, and a path of its own would hide the program's from LoadLibrary.
set_target_properties(frame windows ${modules} PROPERTIES INSTALL_RPATH "$ORIGIN/../lib")

install(TARGETS frame DESTINATION bin)
install(TARGETS platform windows DESTINATION lib)
install(TARGETS ${modules} DESTINATION modules)
install(DIRECTORY dtm/XML DESTINATION modules)
install(FILES ${MODULE_FOLDER}/bootstrap-icons.LICENSE DESTINATION modules)
install(DIRECTORY platform/fdt/schemas DESTINATION fdt)
