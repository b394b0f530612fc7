using System.Collections;
using Quillfern.Engine;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Lobby.Hub;

/// <summary>Cards in the lobby that follow the catalogue of tables and the player's chips.</summary>
public abstract class HubCards : Node
{
    /// <summary>Whether the player's chips or the tables have changed, so that other tables may suit the player now.</summary>
    private bool m_HasNews;

    /// <summary>Whether something is happening on the cards that must not be interrupted.</summary>
    protected virtual bool IsBusy => false;

    /// <summary>Draws the cards. Called again after each change of the catalogue.</summary>
    protected abstract void Fill();

    /// <summary>Draws cards again if other tables or buy-ins suit the player's chips now.</summary>
    protected abstract void FollowPurse();

    protected override void OnCreate()
    {
        Hear(TournamentManager.Instance.Changed, () =>
        {
            m_HasNews = true;
            Fill();
        });
        HearAny(UserEvents.OnChipsChanged, () => m_HasNews = true);
        Fill();
    }

    protected override void OnEnable() => Run(FollowPurseWhenQuiet());

    /// <summary>Waits until no popup is open and the player isn't pressing anything, so that no card changes under their eyes.</summary>
    private IEnumerator FollowPurseWhenQuiet()
    {
        while (true)
        {
            yield return new Until(() =>
                m_HasNews && !IsBusy && !Stage.Current.Pointer.IsHeld && Attention.IsFreeFor(Unasked.LobbyChange));
            m_HasNews = false;
            FollowPurse();
        }
    }
}
