# What `cmake --install` and the Debian package contain. cmake/Places.cpp finds the game's files there.
set(files share/marigold-cards)
install(TARGETS marigold DESTINATION bin)
install(DIRECTORY assets DESTINATION ${files} REGEX ${not_packaged} EXCLUDE)
install(FILES ${static_database} DESTINATION ${files}/assets)
install(DIRECTORY backend/content DESTINATION ${files}/backend PATTERN README.md EXCLUDE)
file(GLOB desktop_files CONFIGURE_DEPENDS desktop/*.csb desktop/*.txt)
install(FILES ${desktop_files} DESTINATION ${files}/desktop)
install(DIRECTORY desktop/menu/ DESTINATION share)

# cmake/package writes the Debian package.
set(CPACK_GENERATOR DEB)
set(CPACK_PACKAGE_NAME marigold-cards)
set(CPACK_PACKAGE_CONTACT "The developers of Marigold Cards")
set(CPACK_PACKAGE_DESCRIPTION_SUMMARY "Poker, Blackjack, Teen Patti and Chaadar against bots")
set(CPACK_PACKAGE_DESCRIPTION "Your chips also take you through quests, leagues, events and a World Tour.
You need neither an account nor a connection to the internet.")
set(CPACK_STRIP_FILES ON)
set(CPACK_DEBIAN_FILE_NAME marigold-cards.deb)
set(CPACK_DEBIAN_PACKAGE_SECTION games)
set(CPACK_PRE_BUILD_SCRIPTS ${CMAKE_SOURCE_DIR}/cmake/PackageNeeds.cmake)
# Fonts, and the driver that draws without a graphics card. The libraries are added when the package is written.
file(STRINGS cmake/packages.txt CPACK_DEBIAN_PACKAGE_DEPENDS REGEX "^(fonts-.*|libgl1-mesa-dri)$")
list(JOIN CPACK_DEBIAN_PACKAGE_DEPENDS ", " CPACK_DEBIAN_PACKAGE_DEPENDS)
include(CPack)
