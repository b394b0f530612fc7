namespace Quillfern.Game.Login;

public static class AuthenticationEvents
{
    public static Action? OnPlayAsGuestSelected;
}
