using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Vault;

/// <summary>The player's vault, which covers the whole window. The player can leave at any time.</summary>
public sealed class VaultPopup : BasePopup, IIntroduced, IInsidePlace
{
    private VaultRoom? m_Room;

    public override PopupKind Kind => PopupKind.Screen;
    public TipId? Introduction => TipId.VaultIntro;
    public HudPlace Inside => HudPlace.Bank;

    /// <summary>The vault would cover the table to which the player has been led.</summary>
    protected override IEvent ClosesWith => GamesControllerEvents.OnLedToTable;

    protected override Node Build()
    {
        // The popup may be open already, with chips that haven't flown to the purse yet.
        m_Room?.Leave();
        return m_Room = new VaultRoom(Hide);
    }

    protected override void OnHidden()
    {
        m_Room?.Leave();
        m_Room = null;
    }
}

/// <summary>Says that the vault holds twice as much from now on, since it was full when the player opened it.</summary>
public sealed class VaultLevelUpPopup : BasePopup
{
    public override float Dims => 0.86f;

    protected override Node Build()
    {
        var vault = VaultManager.Instance.VaultData ?? new();
        return new Node
        {
            Content =
            {
                new Image("fx/rays", 1200) { Light = true, Alpha = 0.45f, Y = 110 },
                new Image("prizes/level_seal", 430) { Y = 150 },
                new Label(Text.Key("LEVEL"), TextLook.Title, 30) { Y = 206, MaxWidth = 220 },
                new Label($"{vault.Level}", TextLook.Hero, 106) { Y = 136 },
                new Label(Text.Key("VAULT_LEVEL_UP_INFO"), TextLook.Title, 52) { Y = -110, MaxWidth = 1200 },
                new Label(Text.Key("VAULT_NOW_HOLDS", ("AMOUNT", Amounts.Written(vault.MaxValue))), TextLook.Light, 32)
                { Y = -172, MaxWidth = 1200 },
                new Button("ui/btn_orange", Text.Key("WONDERFUL"), Hide, 44) { Name = "WonderfulButton", Size = new Vector2(420, 112), Y = -290 },
            },
        };
    }

    protected override void OnAppeared() => SoundManager.Instance.PlaySound(SoundNames.UNLOCK_JINGLE);
}
