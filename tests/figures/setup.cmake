plays_the_game()
