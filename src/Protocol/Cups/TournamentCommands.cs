namespace Quillfern.Protocol.Cups;

/// <summary>Messages that the server sends to tournament tables only. The spellings are those of the contract.</summary>
public static class TournamentCommands
{
    public const string ON_WAIT_START_STARTED = "wait_start_started";
    public const string ON_WAIT_START_ENDED = "wait_start_ended";
    public const string ON_ENTRY_FEE = "player_sit_n_go_entry_fee";
    public const string ON_BLINDS_RAISED = "blinds_raised";
    public const string ON_PRIZE_BOOKED = "cup_prize_booked";
    public const string ON_SIT_N_GO_RESULT = "sit_n_go_results";
    public const string ON_SPIN_AND_PLAY_SPIN = "spin_and_play_spin";
    public const string ON_SPIN_AND_PLAY_RESULT = "spin_and_play_results";
}
