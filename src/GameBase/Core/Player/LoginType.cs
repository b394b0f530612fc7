namespace Quillfern.GameBase.Core.Player;

/// <summary>How a player can log in.</summary>
public enum LoginType
{
    Email,
    Guest,
    Facebook,
    Apple,
    Steam,
    Web,
}
