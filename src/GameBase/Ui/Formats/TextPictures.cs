namespace Quillfern.GameBase.Ui;

/// <summary>Finds the pictures that can appear within texts, by the names that texts and the server use for them.</summary>
public static class TextPictures
{
    public static string Find(string name) => name switch
    {
        "chips_icon" => "icons/chips",
        "timer_icon" => "icons/clock",
        "lp_icon" => "icons/league_points",
        "cp_icon_v2" => "icons/club",
        _ when name.StartsWith("hm_", StringComparison.Ordinal) => "icons/board_money",
        _ when name.StartsWith("league_", StringComparison.Ordinal) => "prizes/" + name,
        _ => "icons/" + name,
    };
}
