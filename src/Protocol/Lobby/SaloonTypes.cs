namespace Quillfern.Protocol.Lobby;

/// <summary>The games that are played at tables. The words are those that are sent.</summary>
public static class SaloonTypes
{
    public const string CASH_GAME = "CASHGAME_SALOON";
    public const string SIT_N_GO = "SIT_N_GO_TOURNAMENT_SALOON";
    public const string SPIN_AND_PLAY = "SPIN_AND_PLAY_SALOON";
    public const string BLACKJACK = "BLACKJACK_SALOON";
}
