# Run by CPack before it writes the Debian package. Adds the packages of the libraries that the program needs.
# CPACK_DEBIAN_PACKAGE_SHLIBDEPS would do the same, but examine each of the 1,900 files, which takes minutes.
set(folder ${CPACK_TOPLEVEL_DIRECTORY})
file(WRITE ${folder}/debian/control "") # dpkg-shlibdeps fails without this file.
execute_process(COMMAND dpkg-shlibdeps -O ${CPACK_TEMPORARY_INSTALL_DIRECTORY}/usr/bin/marigold
                WORKING_DIRECTORY ${folder} OUTPUT_VARIABLE libraries OUTPUT_STRIP_TRAILING_WHITESPACE
                ERROR_QUIET COMMAND_ERROR_IS_FATAL ANY)
string(REPLACE "shlibs:Depends=" "" libraries ${libraries})
string(APPEND CPACK_DEBIAN_PACKAGE_DEPENDS ", ${libraries}")

# A package replaces the installed one only if its version is higher.
string(TIMESTAMP CPACK_DEBIAN_PACKAGE_VERSION %Y%m%d.%H%M UTC)
