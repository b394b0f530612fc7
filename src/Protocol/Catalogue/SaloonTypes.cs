namespace Quillfern.Protocol.Catalogue;

/// <summary>What is played at a table, as both sides call it.</summary>
public static class SaloonTypes
{
    public const string CASH_GAME = "CASHGAME_SALOON";
    public const string SIT_N_GO = "SIT_N_GO_TOURNAMENT_SALOON";
    public const string SPIN_AND_PLAY = "SPIN_AND_PLAY_SALOON";
    public const string BLACKJACK = "BLACKJACK_SALOON";
}
