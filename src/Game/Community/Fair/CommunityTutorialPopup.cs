using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Configuration;

namespace Quillfern.Game.Community;

/// <summary>Briefly explains clubs and their fair.</summary>
public sealed class CommunityTutorialPopup : BasePopup
{
    protected override Node Build() => ExplainingPanel.Make(Text.Key("HOW_CLUBS_WORK"), Hide, HelpPages.CLUBS,
        ("people/cart", "CLUBS_INFO_TITLE_1", "CLUBS_INFO_DESC_1"),
        ("items/chest_club_gold", "CLUBS_INFO_TITLE_2", "CLUBS_INFO_DESC_2"),
        ("prizes/rosette_gold", "CLUBS_INFO_TITLE_3", "CLUBS_INFO_DESC_3"),
        ("icons/megaphone", "CLUBS_INFO_TITLE_4", "CLUBS_INFO_DESC_4"));
}
